using Sixfold.Game.Core;

namespace Sixfold.Game.Parties;

/// <summary>A member of a party has done something, or something has happened to him.</summary>
public class LobbyMemberParams(string? memberId, string memberName) : NotificationParams
{
    public string? MemberId => memberId;

    public string MemberName => memberName;
}
