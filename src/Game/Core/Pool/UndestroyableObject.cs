using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Keeps its object across scene loads. Only for whoever builds on the game, which itself uses <c>World.Keep</c>.</summary>
public sealed class UndestroyableObject : Component
{
    protected override void OnCreate() => World.Keep(Owner);
}
