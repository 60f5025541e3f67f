namespace Sixfold.Game.Hud;

/// <summary>A step of a progress bar that goes on from level to level.</summary>
/// <param name="minValue">Where it begins.</param>
/// <param name="maxValue">Where the next one begins; -1 for the last.</param>
public readonly record struct LevelInfo(int level, int minValue, int maxValue);
