using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Social;

namespace Sixfold.Game.Parties;

// What the player reads of his friends' parties and his own.
public sealed partial class PartyService
{
    /// <summary>Waits until the player can see it: in the lobby or among other menus, and not behind a loading screen.</summary>
    private readonly Queue<FriendNewsParams> news = [];

    private bool CanReadNews => SceneIds.IsInLobby
        ? !netService.IsUndisturbed && World.Find<ILobbyView>() is { IsSeen: true }
        : !SceneIds.KeepsProgressToItsEnd(World.ActiveScene.Name);

    private void TellNews()
    {
        while (news.Count > 0 && CanReadNews)
            Dispatch(NotificationType.OnFriendRecivedInfo, news.Dequeue());
    }

    private void Tell(FriendRecivedInfoType type, string userId, string nickName, int avatarId) =>
        news.Enqueue(new FriendNewsParams(type, userId, nickName, avatarId));

    /// <summary>
    /// Says whether the friend's party is full or over. The friend's online status tells which; without a connection it is unknown.
    /// </summary>
    private void TellOfRefusal(string userId, string name)
    {
        var isOver = chatService.IsConnected && UserDBManager.userFriends.GetFriendRecord(userId, true) is { onlineStatus: not (OnlineStatus.InParty or OnlineStatus.Playing) };
        Tell(isOver ? FriendRecivedInfoType.LobbyIsOver : FriendRecivedInfoType.RefusedByLobby, userId, name, PictureOf(userId));
    }

    private int PictureOf(string userId) =>
        Current?.GetLobbyMember(userId)?.AvatarId ?? UserDBManager.userFriends.GetFriendRecord(userId, true)?.friendAvaId ?? 0;
}
