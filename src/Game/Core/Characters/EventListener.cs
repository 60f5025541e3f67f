namespace Sixfold.Game.Core;

/// <summary>Subscriptions to other objects' <see cref="NamedEvents"/> that end together.</summary>
public sealed class EventListener
{
    private readonly List<Action> endings = [];

    public void Hear<THandler>(object teller, NamedEvent<THandler> told, THandler handler) where THandler : Delegate
    {
        NamedEvents.Register(teller, told, handler);
        endings.Add(() => NamedEvents.Unregister(teller, told, handler));
    }

    public void Stop()
    {
        foreach (var end in endings)
            end();
        endings.Clear();
    }
}
