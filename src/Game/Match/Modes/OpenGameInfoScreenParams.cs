namespace Sixfold.Game.Match;

/// <summary>What the match's <see cref="MatchInfoScreen"/> is opened with.</summary>
/// <param name="Type">What it is opened for.</param>
/// <param name="MatchData">A <see cref="TeamDeathMatchModeResult"/>.</param>
public sealed record OpenGameInfoScreenParams(MatchInfoScreen.TypeOpen Type, object MatchData);
