namespace Sixfold.Game.Social;

/// <summary>What a chat message is about. The numbers travel between players.</summary>
public enum ChatMessageType
{
    None = 0,
    PublishChat = 1,
    InviteFriend = 2,
    RejectFriendInvite = 3,
    ConfirmFriendInvite = 4,
    UpdateFriendInfo = 5,
    JoinFriendGame = 6,
    FriendGameInfo = 7,
    RejectFriendConfirm = 8,
    JoinLobby = 9,
    InviteToLobby = 10,
    LeaveLobby = 11,
    RemoveFromLobby = 12,
    AddToLobby = 13,
    SelectLobbyTeam = 14,
    SendLobbyInfo = 15,
    SelectLobbyMap = 16,
    SelectLobbyPrivateState = 17,
    UpdateLobbyMemberStatus = 18,
    StartLobbyGame = 19,
}
