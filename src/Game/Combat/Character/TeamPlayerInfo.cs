namespace Sixfold.Game.Combat;

/// <summary>Another participant of the match and his character.</summary>
/// <param name="id">Of his record.</param>
/// <param name="player">His character's health; it may be gone.</param>
public sealed record TeamPlayerInfo(int id, Health player);
