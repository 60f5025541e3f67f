namespace Sixfold.Game.Parties;

/// <summary>A member of a party has chosen somebody or something.</summary>
public sealed class LobbyChoiceParams(string? memberId, string memberName, string? choice) : LobbyMemberParams(memberId, memberName)
{
    /// <summary>Name of the friend whom he invites, or of the map, as the player reads it.</summary>
    public string? Choice => choice;
}
