using Sixfold.Game.Hud;

namespace Sixfold.Game.Match;

/// <summary>What <see cref="GameInfoScreen"/> is opened with.</summary>
/// <param name="Type">What it is opened for.</param>
/// <param name="MatchData">A <see cref="Match.TeamDeathMatchModeResult"/>.</param>
public sealed record OpenGameInfoScreenParams(GameInfoScreen.TypeOpen Type, object MatchData);
