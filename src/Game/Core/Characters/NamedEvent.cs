namespace Sixfold.Game.Core;

/// <summary>An event that is told by <see cref="NamedEvents"/>: its name, and what it takes to hear it.</summary>
/// <typeparam name="THandler">Returns nothing and takes the event's arguments.</typeparam>
public sealed record NamedEvent<THandler>(string Name) where THandler : Delegate
{
    public override string ToString() => Name;
}
