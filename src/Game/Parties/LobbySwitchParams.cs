namespace Sixfold.Game.Parties;

/// <summary>Something about a member of a party is one way or the other now.</summary>
public sealed class LobbySwitchParams(string? memberId, string memberName, bool isOn) : LobbyMemberParams(memberId, memberName)
{
    /// <summary>His microphone is on, his match is private, or the owner has put him into his team.</summary>
    public bool IsOn => isOn;
}
