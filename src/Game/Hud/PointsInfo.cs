using Sixfold.Game.Data;

namespace Sixfold.Game.Hud;

/// <summary>Rating that a match brought for one kind of deed.</summary>
/// <param name="type">Whose badge it shows; <see cref="PlayerPlayingEvent.None"/> for none.</param>
/// <param name="name">In the player's language.</param>
public readonly record struct PointsInfo(PlayerPlayingEvent type, string name, int value);
