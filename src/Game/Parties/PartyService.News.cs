using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Social;

namespace Sixfold.Game.Parties;

// What the player reads of his friends, their parties and his own.
public sealed partial class PartyService
{
    /// <summary>What waits until the player can read it: of each kind the last word of a sender.</summary>
    private readonly List<(FriendNewsParams Words, double Time)> news = [];

    /// <summary>When the player was in a match last.</summary>
    private double lastMatch = double.NegativeInfinity;

    /// <summary>The lobby tells them, to a newcomer after his first walk. Only a game that has no lobby yet and shows no sign tells them at once.</summary>
    private bool MayTellNews => SceneIds.IsInLobby
        ? UserDBManager.user.Current.isMetaTutorialFinished && World.Find<ILobbyView>() is { CanReadNotices: true }
        : World.ActiveScene.Name == SceneIds.Preloader && !SceneIds.IsSignShown;

    private void TellNews()
    {
        if (netService.IsInMatch)
            lastMatch = World.Clock.RealNow;
        while (news.Count > 0 && MayTellNews)
        {
            var (next, time) = news[0];
            news.RemoveAt(0);
            Dispatch(NotificationType.OnFriendRecivedInfo, time <= lastMatch && IsMissed(next) ? new FriendNewsParams(FriendRecivedInfoType.MissedLobby, next.Sender, next.FriendName, next.AvatarId) : next);
        }
    }

    public void Tell(FriendRecivedInfoType type, string userId, string nickName, int avatarId, string? sender = null)
    {
        var last = new FriendNewsParams(type, userId, nickName, avatarId, sender);
        news.RemoveAll(earlier => (earlier.Words.Type, earlier.Words.Sender) == (type, last.Sender));
        news.Add((last, World.Clock.RealNow));
    }

    /// <summary>An invitation whose sender has no party any more. Without a connection that is unknown.</summary>
    private bool IsMissed(FriendNewsParams told) =>
        told.Type == FriendRecivedInfoType.InviteLobby && chatService.IsConnected && UserDBManager.userFriends.GetFriendRecord(told.Sender, true) is not { onlineStatus: OnlineStatus.InParty };

    /// <summary>
    /// Says whether the friend's party is full or over. The friend's online status tells which; without a connection it is unknown. Whoever has
    /// gone on to a match meanwhile would read it only after that.
    /// </summary>
    private void TellOfRefusal(string userId, string name)
    {
        if (netService.IsInMatch || netService.IsSearching)
            return;
        var isOver = chatService.IsConnected && UserDBManager.userFriends.GetFriendRecord(userId, true) is { onlineStatus: not (OnlineStatus.InParty or OnlineStatus.Playing) };
        Tell(isOver ? FriendRecivedInfoType.LobbyIsOver : FriendRecivedInfoType.RefusedByLobby, userId, name, PictureOf(userId));
    }

    private int PictureOf(string userId) =>
        Current?.GetLobbyMember(userId)?.AvatarId ?? UserDBManager.userFriends.GetFriendRecord(userId, true)?.friendAvaId ?? 0;
}
