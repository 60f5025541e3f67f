using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Social;

namespace Sixfold.Game.Parties;

/// <summary>What members of a party write to each other, and those who come in: how it is written and read, and who hears it.</summary>
internal static class PartyLetters
{
    extension(IChatService chat)
    {
        /// <summary>With an invited player named, tells a member of the party about that invitation. Without one, invites the user.</summary>
        public void InviteToLobby(string userId, TeamLobby party, string? invitedUserId = null, string? invitedUserName = null) =>
            chat.SendPrivate(ChatMessageType.InviteToLobby, userId, party.LobbyOwner, null, invitedUserId, invitedUserName, party.LobbyID);

        /// <summary>Tells somebody who wants to join whom he has to ask.</summary>
        public void ShowWayToLobby(string userId, string ownerId) => chat.SendPrivate(ChatMessageType.InviteToLobby, userId, ownerId, "1", null, null);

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

        /// <summary>To a member, if others can join the match that the player is in.</summary>
        public void StartLobbyGame(string userId)
        {
            if (MatchRoom.OpenMatch is { } room)
                chat.SendPrivate(ChatMessageType.StartLobbyGame, userId, (int)room.Mode!, room.Level, room.Name, Network.Client.Region);
        }

        /// <summary>From here on the service hears what others write.</summary>
        public void Deliver(IPartyService parties)
        {
            chat.Receive(ChatMessageType.InviteToLobby, tellsPicture: true, (from, claimed, avatar, fields) =>
            {
                var (ownerId, isWay, invitedId) = (fields.Text(), fields.Text(out _), fields.Text());
                var (invitedName, partyId) = (ReadName(ref fields, invitedId), fields.Text());
                // Only a stranger's invitation waits for his name. A member's word of a guest must be there before the guest is.
                if (parties.Current?.GetLobbyMember(from) is null)
                    chat.Introduce(from, claimed, Take);
                else
                    Take(chat.AllowName(from, claimed));

                void Take(string name) => parties.OnInviteToLobby(from, name, avatar, ownerId, isWay, invitedId, invitedName, partyId);
            });
            Hear(ChatMessageType.JoinLobby, (from, name, avatar, fields) =>
            {
                if (fields.Int(out var rating))
                    parties.OnJoinLobby(from, name, avatar, rating, fields.Text(), fields.Text());
            }, tellsPicture: true);
            Hear(ChatMessageType.LeaveLobby, (from, name, _, _) => parties.OnLeaveLobby(from, name));
            Hear(ChatMessageType.RemoveFromLobby, (from, name, _, fields) =>
            {
                var (removedId, partyId) = (fields.Text(), fields.Text());
                if (fields.Int(out var term))
                    parties.OnRemoveFromLobby(from, name, removedId, partyId, term);
            });
            Hear(ChatMessageType.AddToLobby, (from, _, _, fields) =>
            {
                var addedId = fields.Text();
                var addedName = ReadName(ref fields, addedId);
                if (fields.Int(out var avatar) && fields.Int(out var rating))
                    parties.OnAddToLobby(from, addedId, addedName, avatar, rating);
            });
            Hear(ChatMessageType.SendLobbyInfo, (from, _, _, fields) =>
            {
                var lobby = fields.Text();
                if (fields.Flag(out var forJoin))
                    parties.OnRecieveLobbyInfo(from, lobby, forJoin);
            });
            Hear(ChatMessageType.SelectLobbyTeam, (from, _, _, fields) =>
            {
                var memberId = fields.Text();
                if (fields.Value<LobbyTeamType>(out var selectedTeam) && fields.Value<LobbyTeamType>(out var forcedTeam))
                    parties.OnSelectLobbyTeam(from, memberId, selectedTeam, forcedTeam);
            });
            Hear(ChatMessageType.SelectLobbyMap, (from, _, _, fields) =>
            {
                if (fields.Value<SceneIds.TeamdeathMatchLevels>(out var mapType))
                    parties.OnSelectLobbyMap(from, (int)mapType);
            });
            Hear(ChatMessageType.SelectLobbyPrivateState, (from, _, _, fields) =>
            {
                if (fields.Flag(out var isPrivate))
                    parties.OnSelectLobbyPrivateState(from, isPrivate);
            });
            Hear(ChatMessageType.UpdateLobbyMemberStatus, (from, _, _, fields) =>
            {
                var userId = fields.Text();
                if (fields.Int(out var status))
                    parties.OnUpdateLobbyMemberStatus(from, userId, status);
            });
            Hear(ChatMessageType.StartLobbyGame, (from, name, _, fields) =>
            {
                if (fields.Int(out var mode) && fields.Int(out var level) && fields.Text(out var roomName) && fields.Text(out var region))
                    parties.OnStartLobbyGame(from, name, mode, level, roomName, region);
            });

            // At once, as the order of these letters matters.
            void Hear(ChatMessageType kind, LetterHandler take, bool tellsPicture = false) =>
                chat.Receive(kind, tellsPicture, (from, claimed, avatar, fields) => take(from, chat.AllowName(from, claimed), avatar, fields));

            // The name of somebody of whom the sender tells.
            string? ReadName(ref ChatMessageReader fields, string? userId) =>
                fields.Text() is { } name ? userId is null ? OthersWords.Name(name) : chat.AllowName(userId, name) : null;
        }
    }
}
