namespace Sixfold.Game.Tests;

/// <summary>
/// Cases that share one long start. All run, and the test names every one that fails. The next then begins with a start of its own, as nobody
/// knows what was left behind.
/// </summary>
internal static class Cases
{
    public static void Run<TStart, TCase>(IEnumerable<TCase> cases, Func<TCase, string> name, Func<TStart> start, Action<TStart, TCase> run)
        where TStart : class, IDisposable
    {
        var failures = new List<Exception>();
        TStart? shared = null;
        try
        {
            foreach (var each in cases)
            {
                shared ??= start();
                try
                {
                    run(shared, each);
                }
                catch (Exception error)
                {
                    failures.Add(new InvalidOperationException(name(each), error));
                    shared.Dispose();
                    shared = null;
                }
            }
        }
        finally
        {
            shared?.Dispose();
        }
        if (failures.Count > 0)
            throw new AggregateException($"{failures.Count} cases failed", failures);
    }
}
