using System.Collections.Concurrent;
using System.Reflection;
using Xunit.Sdk;

namespace Sixfold.Engine.Tests;

/// <summary>
/// Fails every test of the assembly in which an error was logged that it doesn't announce by <see cref="ProvokesAttribute"/>.
/// The engine catches what components throw, so nothing else would tell.
/// </summary>
[AttributeUsage(AttributeTargets.Assembly)]
public sealed class NoUnexpectedErrorsAttribute : BeforeAfterTestAttribute
{
    /// <summary>Goes along to all threads that the test starts, so tests may run beside each other.</summary>
    private static readonly AsyncLocal<ConcurrentQueue<LogEntry>?> Errors = new();

    static NoUnexpectedErrorsAttribute() => Log.Listen(static entry =>
    {
        if (entry.Level == LogLevel.Error)
            Errors.Value?.Enqueue(entry);
    });

    public override void Before(MethodInfo methodUnderTest) => Errors.Value = new ConcurrentQueue<LogEntry>();

    public override void After(MethodInfo methodUnderTest)
    {
        var provoked = methodUnderTest.GetCustomAttributes<ProvokesAttribute>().Concat(methodUnderTest.ReflectedType!.GetCustomAttributes<ProvokesAttribute>());
        var unexpected = Errors.Value!.Where(error => !provoked.Any(known => $"{error.Text}\n{error.Stack}".Contains(known.Error))).Select(error => $"{error.Text}\n{error.Stack}".TrimEnd()).Distinct().ToList();
        Assert.True(unexpected.Count == 0, "Errors that nobody expected:\n" + string.Join('\n', unexpected));
    }
}
