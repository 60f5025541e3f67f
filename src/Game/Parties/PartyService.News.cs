using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Social;

namespace Sixfold.Game.Parties;

// What the player reads of his friends' parties and his own.
public sealed partial class PartyService
{
    /// <summary>Waits until he is among menus and looks.</summary>
    private readonly Queue<NotificationParams> news = [];

    private bool CanReadNews => SceneIds.IsInLobby
        ? gameSettings.canGetLocalNotification && World.Find<ILobbyView>() is { IsSeen: true }
        : !SceneIds.KeepsProgressToItsEnd(World.ActiveScene.Name);

    private void TellNews()
    {
        while (news.Count > 0 && CanReadNews)
            Dispatch(NotificationType.OnFriendRecivedInfo, news.Dequeue());
    }

    private void Tell(FriendRecivedInfoType type, string userId, string nickName, int avatarId) =>
        news.Enqueue(new NotificationParams(new object[] { type, userId, nickName, avatarId }));

    /// <summary>What a friend does tells whether he still has a party. Without a connection nobody knows.</summary>
    private void TellOfRefusal(string userId, string name)
    {
        var isOver = chatService.IsConnected && UserDBManager.userFriends.GetFriendRecord(userId, true) is { onlineStatus: not (OnlineStatus.InParty or OnlineStatus.Playing) };
        Tell(isOver ? FriendRecivedInfoType.LobbyIsOver : FriendRecivedInfoType.RefusedByLobby, userId, name, PictureOf(userId));
    }

    private int PictureOf(string userId) =>
        Current?.GetLobbyMember(userId)?.AvatarId ?? UserDBManager.userFriends.GetFriendRecord(userId, true)?.friendAvaId ?? 0;
}
