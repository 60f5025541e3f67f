using Sixfold.Game.Data;

namespace Sixfold.Game.Hud;

/// <summary>What a player gets rating for at the end of a match.</summary>
/// <param name="type">None where there is no badge for it.</param>
/// <param name="name">In the player's language.</param>
/// <param name="value">Rating.</param>
public readonly record struct PointsInfo(PlayerPlayingEvent type, string name, int value);
