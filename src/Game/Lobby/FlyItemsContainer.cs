using Sixfold.Engine;

namespace Sixfold.Game.Lobby;

/// <summary>The layer above all views, in which things fly that the player was given.</summary>
public sealed class FlyItemsContainer : Component
{
    private static readonly PerWorld<Transform?> instance = new();

    /// <summary>Null until there is one.</summary>
    public static Transform? Instance => instance.Value.Exists() ? instance.Value : null;

    protected override void OnFirstFrame() => instance.Value = Transform;
}
