namespace Sixfold.Game.Combat;

/// <summary>Another participant of the match, with the character.</summary>
/// <param name="id">Id of the participant's record.</param>
/// <param name="player">Health of the participant's character; the character may be gone.</param>
public sealed record TeamPlayerInfo(int id, Health player);
