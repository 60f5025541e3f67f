using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Halts every tree of the world at once, as a pause does. They go on where they were.</summary>
public sealed class BehaviorManager : WorldModule
{
    public bool IsEnabled { get; set; } = true;
}
