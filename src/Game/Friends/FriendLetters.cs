using Sixfold.Game.Data;
using Sixfold.Game.Social;

namespace Sixfold.Game.Friends;

/// <summary>What friends write to each other, and those who want to be some: how it is written and read, and who hears it.</summary>
internal static class FriendLetters
{
    extension(IChatService chat)
    {
        /// <param name="userId">Who is asked for friendship.</param>
        /// <param name="isJoinGameDisabled">See <see cref="IMatchEntrance"/>.</param>
        public void InviteFriend(string userId, bool isJoinGameDisabled) =>
            chat.SendPrivate(ChatMessageType.InviteFriend, userId, chat.LastOnlineStatus, false, isJoinGameDisabled);

        /// <summary>Refuses a request, or ends a friendship.</summary>
        public void RejectFriendInvite(string userId, RejectFriendType reason) => chat.SendPrivate(ChatMessageType.RejectFriendInvite, userId, reason);

        public void RejectFriendConfirm(string userId) => chat.SendPrivate(ChatMessageType.RejectFriendConfirm, userId);

        public void ConfirmFriendInvite(string userId) => chat.SendPrivate(ChatMessageType.ConfirmFriendInvite, userId);

        /// <summary>Tells a friend how the friendship stands on this side.</summary>
        public void UpdateFriendInfo(string userId, FriendStatus friendStatus) => chat.SendPrivate(ChatMessageType.UpdateFriendInfo, userId, friendStatus);

        /// <summary>Asks for the way into the user's match.</summary>
        public void JoinFriendGame(string userId) => chat.SendPrivate(ChatMessageType.JoinFriendGame, userId);

        /// <summary>From here on the service hears what others write.</summary>
        public void Deliver(IFriendService friends)
        {
            Hear(ChatMessageType.InviteFriend, (from, name, avatar, fields) =>
            {
                if (fields.Int(out var onlineStatus) && fields.Flag(out var flag) && fields.Flag(out var joinGameDisabled))
                    friends.OnFriendInvite(from, name, avatar, onlineStatus, flag, joinGameDisabled);
            });
            Hear(ChatMessageType.RejectFriendInvite, (from, name, avatar, fields) =>
            {
                if (fields.Int(out var reason))
                    friends.OnFriendRejectInvite(from, name, avatar, reason);
            });
            Hear(ChatMessageType.RejectFriendConfirm, (from, name, avatar, _) => friends.OnRejectFriendConfirm(from, name, avatar));
            Hear(ChatMessageType.ConfirmFriendInvite, (from, name, avatar, _) => friends.OnFriendConfirmInvite(from, name, avatar));
            Hear(ChatMessageType.UpdateFriendInfo, (from, name, avatar, fields) =>
            {
                if (fields.Int(out var friendStatus))
                    friends.OnUpdateFriendInfo(from, name, avatar, (FriendStatus)friendStatus);
            });
            Hear(ChatMessageType.JoinFriendGame, (from, name, avatar, _) => friends.OnJoinFriendGame(from, name, avatar));
            Hear(ChatMessageType.FriendGameInfo, (from, name, _, fields) =>
            {
                if (fields.Int(out var mode) && fields.Int(out var level) && fields.Int(out var players) && fields.Int(out var maxPlayers)
                    && fields.Int(out var timeLeft) && fields.Text(out var roomName) && fields.Text(out var region))
                    friends.OnFriendGameInfo(from, name, mode, level, players, maxPlayers, timeLeft, roomName, region);
            }, tellsPicture: false);

            // Whoever asks for something is shown by the name that the server knows.
            void Hear(ChatMessageType kind, LetterHandler take, bool tellsPicture = true) => chat.Receive(kind, tellsPicture, (from, claimed, avatar, fields) =>
            {
                var rest = fields.Rest;
                chat.Introduce(from, claimed, name => take(from, name, avatar, new ChatMessageReader(rest)));
            });
        }
    }
}
