using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Marks the lowest height of a level that a character may reach.</summary>
public sealed class LowerLevelPoint : Component;
