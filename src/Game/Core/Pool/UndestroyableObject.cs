using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Keeps its object across scene loads.</summary>
public sealed class UndestroyableObject : Component
{
    protected override void OnCreate() => World.Keep(Owner);
}
