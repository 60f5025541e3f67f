using System.Collections.Concurrent;

namespace Sixfold.Game.Tests.Players;

/// <summary>
/// A game on a thread of its own, as worlds need it, so that a test can have several. Whatever touches the game goes through
/// <see cref="Do(Action{TGame})"/>; what it throws arrives in the test.
/// </summary>
public sealed class GameThread<TGame> : IDisposable
    where TGame : class, IDisposable
{
    private readonly BlockingCollection<Action> orders = [];
    private readonly Thread thread;
    private TGame? game;

    public GameThread(Func<TGame> make)
    {
        thread = new Thread(Work) { IsBackground = true, Name = "Game" };
        thread.Start();
        Order(() => game = make()).GetAwaiter().GetResult();
    }

    /// <summary>Returns when it is done.</summary>
    public void Do(Action<TGame> work) => Begin(work).GetAwaiter().GetResult();

    /// <inheritdoc cref="Do(Action{TGame})"/>
    public T Do<T>(Func<TGame, T> work)
    {
        T answer = default!;
        Do(one => { answer = work(one); });
        return answer;
    }

    /// <summary>Does it while the test goes on.</summary>
    public Task Begin(Action<TGame> work) => Order(() => work(game!));

    public void Dispose()
    {
        Order(() => game?.Dispose()).GetAwaiter().GetResult();
        orders.CompleteAdding();
        thread.Join();
        orders.Dispose();
    }

    private Task Order(Action work)
    {
        var done = new TaskCompletionSource();
        orders.Add(() =>
        {
            try
            {
                work();
                done.SetResult();
            }
            catch (Exception error)
            {
                done.SetException(error);
            }
        });
        return done.Task;
    }

    private void Work()
    {
        foreach (var order in orders.GetConsumingEnumerable())
            order();
    }
}
