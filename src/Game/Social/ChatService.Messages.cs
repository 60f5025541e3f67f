using System.Globalization;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Parties;
using Sixfold.Game.Players;

namespace Sixfold.Game.Social;

// The text form of messages: the number of their kind, then its fields, each ended by a colon; behind the last one what the player typed.
public sealed partial class ChatService
{
    private SenderNames? names;

    private SenderNames Names => names ??= new SenderNames(playFabService, player_data_service);

    public string CreateMessage(ChatMessageType messageType, string? message, object?[] data)
    {
        Write((int)messageType);
        if (messageType == ChatMessageType.PublishChat)
            WriteText(PlayFabService.OwnId);
        WriteText(StringUtil.ToBase64(OthersWords.Name(player_data_service.PlayerName)));
        if (IsFromFriend(messageType) ? messageType != ChatMessageType.FriendGameInfo : messageType is ChatMessageType.JoinLobby or ChatMessageType.InviteToLobby)
            Write(player_data_service.PlayerAvatarID);

        foreach (var field in data)
        {
            if (field is null or string)
                WriteText(field as string);
            else
                Write(Convert.ToInt32(field, CultureInfo.InvariantCulture));
        }

        var text = sendString.Append(message).ToString();
        sendString.Clear();
        return text;
    }

    /// <param name="fromUserId">The sender as the server knows him.</param>
    /// <param name="message">What the sender wrote.</param>
    /// <param name="channel">Null when it was sent to this player alone.</param>
    public void ReceiveMessage(string fromUserId, string message, string? channel)
    {
        var fields = new ChatMessageReader(message);
        if (!message.Contains(ChatMessageReader.Delimiter))
        {
            // The server returns a line that it finds unfit to its writer in this form.
            if (message.Contains("#######") && fromUserId == PlayFabService.OwnId)
                OnPublishChatMessage(fromUserId, player_data_service.PlayerName, "***", channel);
        }
        else if (fields.Int(out var type))
        {
            ReceiveMessage((ChatMessageType)type, fields.Rest, fromUserId, channel);
        }
        else
        {
            Log("Parsing messageTypeValue false {0}", 0);
        }
    }

    private void ReceiveMessage(ChatMessageType messageType, string? message, string from, string? channel)
    {
        var fields = new ChatMessageReader(message);
        if (messageType == ChatMessageType.PublishChat)
        {
            if (fields.Text(out var senderId) && senderId == from && fields.Name(out var writer))
            {
                var line = fields.Rest;
                Names.Introduce(channel ?? from, from, writer, name => OnPublishChatMessage(from, name, line, channel));
            }
        }
        else if (channel is null && fields.Name(out var claimed))
        {
            var rest = fields.Rest;
            if (IsFromFriend(messageType))
                Names.Introduce(from, from, claimed, name => ReceiveFromFriend(messageType, new ChatMessageReader(rest), from, name));
            // Only a stranger's invitation waits for his name. A member's word of a guest must be there before the guest is.
            else if (messageType == ChatMessageType.InviteToLobby && parties.Current?.GetLobbyMember(from) is null)
                Names.Introduce(from, from, claimed, name => ReceiveFromParty(messageType, new ChatMessageReader(rest), from, name));
            else
                ReceiveFromParty(messageType, fields, from, Names.Allow(from, claimed));
        }
    }

    /// <summary>All others are a party's. Friends' tell the sender's picture, except for the way into a match.</summary>
    private static bool IsFromFriend(ChatMessageType type) => type is >= ChatMessageType.InviteFriend and <= ChatMessageType.RejectFriendConfirm;

    private void ReceiveFromFriend(ChatMessageType messageType, ChatMessageReader fields, string from, string name)
    {
        if (messageType == ChatMessageType.FriendGameInfo)
        {
            if (fields.Int(out var mode) && fields.Int(out var level) && fields.Int(out var players) && fields.Int(out var maxPlayers)
                && fields.Int(out var timeLeft) && fields.Text(out var roomName) && fields.Text(out var region))
                friends.OnFriendGameInfo(from, name, mode, level, players, maxPlayers, timeLeft, roomName, region);
            return;
        }

        if (!fields.Int(out var avatar))
            return;
        switch (messageType)
        {
            case ChatMessageType.InviteFriend:
                if (fields.Int(out var onlineStatus) && fields.Flag(out var flag) && fields.Flag(out var joinGameDisabled))
                    friends.OnFriendInvite(from, name, avatar, onlineStatus, flag, joinGameDisabled);
                break;
            case ChatMessageType.RejectFriendInvite:
                if (fields.Int(out var reason))
                    friends.OnFriendRejectInvite(from, name, avatar, reason);
                break;
            case ChatMessageType.ConfirmFriendInvite:
                friends.OnFriendConfirmInvite(from, name, avatar);
                break;
            case ChatMessageType.UpdateFriendInfo:
                if (fields.Int(out var friendStatus))
                    friends.OnUpdateFriendInfo(from, name, avatar, (FriendStatus)friendStatus);
                break;
            case ChatMessageType.JoinFriendGame:
                friends.OnJoinFriendGame(from, name, avatar);
                break;
            case ChatMessageType.RejectFriendConfirm:
                friends.OnRejectFriendConfirm(from, name, avatar);
                break;
        }
    }

    private void ReceiveFromParty(ChatMessageType messageType, ChatMessageReader fields, string from, string name)
    {
        switch (messageType)
        {
            case ChatMessageType.JoinLobby:
                if (fields.Int(out var avatar) && fields.Int(out var rating))
                    parties.OnJoinLobby(from, name, avatar, rating, fields.Text(), fields.Text());
                break;
            case ChatMessageType.InviteToLobby:
                if (fields.Int(out avatar))
                {
                    var (ownerId, isWay, invitedId) = (fields.Text(), fields.Text(out _), fields.Text());
                    parties.OnInviteToLobby(from, name, avatar, ownerId, isWay, invitedId, ReadName(ref fields, invitedId), fields.Text());
                }
                break;
            case ChatMessageType.LeaveLobby:
                parties.OnLeaveLobby(from, name);
                break;
            case ChatMessageType.RemoveFromLobby:
                var (removedId, partyId) = (fields.Text(), fields.Text());
                if (fields.Int(out var term))
                    parties.OnRemoveFromLobby(from, name, removedId, partyId, term);
                break;
            case ChatMessageType.AddToLobby:
                var addedId = fields.Text();
                var addedName = ReadName(ref fields, addedId);
                if (fields.Int(out avatar) && fields.Int(out rating))
                    parties.OnAddToLobby(from, addedId, addedName, avatar, rating);
                break;
            case ChatMessageType.SelectLobbyTeam:
                var memberId = fields.Text();
                if (fields.Value<LobbyTeamType>(out var selectedTeam) && fields.Value<LobbyTeamType>(out var forcedTeam))
                    parties.OnSelectLobbyTeam(from, memberId, selectedTeam, forcedTeam);
                break;
            case ChatMessageType.SendLobbyInfo:
                var lobby = fields.Text();
                if (fields.Flag(out var forJoin))
                    parties.OnRecieveLobbyInfo(from, lobby, forJoin);
                break;
            case ChatMessageType.SelectLobbyMap:
                if (fields.Value<SceneIds.TeamdeathMatchLevels>(out var mapType))
                    parties.OnSelectLobbyMap(from, (int)mapType);
                break;
            case ChatMessageType.SelectLobbyPrivateState:
                if (fields.Flag(out var isPrivate))
                    parties.OnSelectLobbyPrivateState(from, isPrivate);
                break;
            case ChatMessageType.UpdateLobbyMemberStatus:
                var userId = fields.Text();
                if (fields.Int(out var status))
                    parties.OnUpdateLobbyMemberStatus(from, userId, status);
                break;
            case ChatMessageType.StartLobbyGame:
                if (fields.Int(out var mode) && fields.Int(out var level) && fields.Text(out var roomName) && fields.Text(out var region))
                    parties.OnStartLobbyGame(from, name, mode, level, roomName, region);
                break;
        }
    }

    public string AllowName(string userId, string claimed) => Names.Allow(userId, OthersWords.Name(claimed));

    /// <summary>The name of somebody of whom the sender tells.</summary>
    private string? ReadName(ref ChatMessageReader fields, string? userId) =>
        fields.Text() is { } name ? userId is null ? OthersWords.Name(name) : AllowName(userId, name) : null;

    private void Write(int value) => sendString.Append(CultureInfo.InvariantCulture, $"{value}").Append(ChatMessageReader.Delimiter);

    /// <summary>An empty text travels as a blank.</summary>
    private void WriteText(string? text) => sendString
        .Append(string.IsNullOrEmpty(text) ? " " : text.Replace(ChatMessageReader.Delimiter, ChatMessageReader.ColonInText)).Append(ChatMessageReader.Delimiter);
}
