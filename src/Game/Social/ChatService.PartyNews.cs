using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Parties;

namespace Sixfold.Game.Social;

// What the player is told about friends' parties and the own one.
public sealed partial class ChatService
{
    /// <summary>News that wait until the player is in a menu and can read them.</summary>
    private readonly Queue<NotificationParams> partyNews = [];

    private bool CanReadNews => SceneIds.IsInLobby
        ? gameSettings.canGetLocalNotification && World.Find<ILobbyView>() is { IsSeen: true }
        : !SceneIds.KeepsProgressToItsEnd(World.ActiveScene.Name);

    private void TellPartyNews()
    {
        if (wantedLobby.Until > 0 && World.Clock.RealNow > wantedLobby.Until)
        {
            var owner = wantedLobby.Member;
            wantedLobby = default;
            if (!wasRefused)
                TellOfRefusal(owner, UserDBManager.userFriends.GetFriendRecord(owner, true)?.friendName ?? "");
        }
        while (partyNews.Count > 0 && CanReadNews)
            Dispatch(NotificationType.OnFriendRecivedInfo, partyNews.Dequeue());
    }

    private void TellOfParty(FriendRecivedInfoType type, string userId, string nickName, int avaId) =>
        partyNews.Enqueue(new NotificationParams(new object[] { type, userId, nickName, avaId }));

    /// <summary>
    /// The friend doesn't let the player in. If the friend's status shows no party, it is over. Without a connection the status is unknown.
    /// </summary>
    private void TellOfRefusal(string userId, string name)
    {
        var isOver = IsConnected && UserDBManager.userFriends.GetFriendRecord(userId, true) is { onlineStatus: not (OnlineStatus.InParty or OnlineStatus.Playing) };
        TellOfParty(isOver ? FriendRecivedInfoType.LobbyIsOver : FriendRecivedInfoType.RefusedByLobby, userId, name, PictureOf(userId));
    }

    private int PictureOf(string userId) =>
        Lobby?.GetLobbyMember(userId)?.AvatarId ?? UserDBManager.userFriends.GetFriendRecord(userId, true)?.friendAvaId ?? 0;
}
