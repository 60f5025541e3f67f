namespace Sixfold.Game.Parties;

/// <summary>A team of the party's match.</summary>
public enum LobbyTeamType
{
    None = 0,
    FirstTeam = 1,
    SecondTeam = 2,
}
