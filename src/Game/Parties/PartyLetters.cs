using Sixfold.Game.Social;

namespace Sixfold.Game.Parties;

/// <summary>What members of a party write to each other, and those who come in. <see cref="IPartyService"/> hears it.</summary>
internal static class PartyLetters
{
    extension(IChatService chat)
    {
        /// <summary>With an invited player named, tells a member of the party about that invitation. Without one, invites the user.</summary>
        public void InviteToLobby(string userId, TeamLobby party, string? invitedUserId = null, string? invitedUserName = null) =>
            chat.SendPrivate(ChatMessageType.InviteToLobby, userId, party.LobbyOwner, null, invitedUserId, invitedUserName, party.LobbyID);

        /// <summary>Asks to be let into the user's party or, as a member, how it stands. Tells the player's present name, picture and rating.</summary>
        /// <param name="own">The party that the player belongs to.</param>
        public void JoinLobby(string userId, int rating, TeamLobby? own) =>
            chat.SendPrivate(ChatMessageType.JoinLobby, userId, rating, own?.LobbyID, own?.Belongs(userId) == true ? own.Talk : null);

        /// <summary>Tells the party's owner that the player leaves the party, or declines to join it.</summary>
        public void LeaveLobby(string ownerId) => chat.SendPrivate(ChatMessageType.LeaveLobby, ownerId);

        /// <param name="userId">Who is told.</param>
        /// <param name="removedUserId">Who is out.</param>
        /// <param name="partyId">Blank when the removed user was never in, and only isn't let in.</param>
        /// <param name="term">That of the sender's copy.</param>
        public void RemoveFromLobby(string userId, string removedUserId, string partyId, int term) =>
            chat.SendPrivate(ChatMessageType.RemoveFromLobby, userId, removedUserId, partyId, term);

        public void AddToLobby(string userId, string addedUserId, string addedUserName, int addedUserAva, int addedUserRating) =>
            chat.SendPrivate(ChatMessageType.AddToLobby, userId, addedUserId, addedUserName, addedUserAva, addedUserRating);

        /// <param name="forJoin">True when the receiver joins the party now; false when it only renews a member's copy.</param>
        public void SendLobbyInfo(string userId, TeamLobby party, bool forJoin) =>
            chat.SendPrivate(ChatMessageType.SendLobbyInfo, userId, party.SerializeToBase64(), forJoin);

        public void SelectLobbyTeam(string userId, string memberId, LobbyTeamType selectedTeam, LobbyTeamType forcedTeam) =>
            chat.SendPrivate(ChatMessageType.SelectLobbyTeam, userId, memberId, selectedTeam, forcedTeam);

        public void SelectLobbyMap(string userId, int mapType) => chat.SendPrivate(ChatMessageType.SelectLobbyMap, userId, mapType);

        public void SelectLobbyPrivateState(string userId, bool isPrivate) => chat.SendPrivate(ChatMessageType.SelectLobbyPrivateState, userId, isPrivate);

        public void UpdateLobbyMemberStatus(string userId, string targetUserId, int status) =>
            chat.SendPrivate(ChatMessageType.UpdateLobbyMemberStatus, userId, targetUserId, status);
    }
}
