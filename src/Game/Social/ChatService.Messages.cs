using System.Globalization;
using Sixfold.Game.Core;
using Sixfold.Game.Players;

namespace Sixfold.Game.Social;

// The text form of messages: the number of their kind, then its fields, each ended by a colon; behind the last one what the player typed.
public sealed partial class ChatService
{
    /// <summary>Private messages by their kind: whether they tell the sender's picture, and who takes them.</summary>
    private readonly Dictionary<ChatMessageType, (bool TellsPicture, LetterHandler Take)> letters = [];

    private SenderNames? names;

    private SenderNames Names => names ??= new SenderNames(playFabService, (friend, name) => OnFriendRenamed?.Invoke(friend, name));

    public void Receive(ChatMessageType kind, bool tellsPicture, LetterHandler take) => letters.Add(kind, (tellsPicture, take));

    public string CreateMessage(ChatMessageType messageType, string? message, object?[] data)
    {
        var tellsPicture = messageType != ChatMessageType.PublishChat && FindKind(messageType).TellsPicture;
        Write((int)messageType);
        if (messageType == ChatMessageType.PublishChat)
            WriteText(PlayFabService.OwnId);
        WriteText(StringUtil.ToBase64(OthersWords.Name(player_data_service.PlayerName)));
        if (tellsPicture)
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
        // A newer program may write kinds that this one doesn't know.
        else if (channel is null && letters.TryGetValue(messageType, out var kind) && fields.Name(out var claimed))
        {
            var avatar = -1;
            if (!kind.TellsPicture || fields.Int(out avatar))
                kind.Take(from, claimed, avatar, fields);
        }
    }

    public string AllowName(string userId, string claimed) => Names.Allow(userId, OthersWords.Name(claimed));

    public void Introduce(string userId, string claimed, Action<string> tell) => Names.Introduce(userId, userId, claimed, tell);

    private (bool TellsPicture, LetterHandler Take) FindKind(ChatMessageType type) => letters.TryGetValue(type, out var kind) ? kind
        : throw new ArgumentOutOfRangeException(nameof(type), type, $"Nobody takes a message of the kind {type}, as {nameof(IChatService)}.{nameof(Receive)} wasn't told who does.");

    private void Write(int value) => sendString.Append(CultureInfo.InvariantCulture, $"{value}").Append(ChatMessageReader.Delimiter);

    /// <summary>An empty text travels as a blank.</summary>
    private void WriteText(string? text) => sendString
        .Append(string.IsNullOrEmpty(text) ? " " : text.Replace(ChatMessageReader.Delimiter, ChatMessageReader.ColonInText)).Append(ChatMessageReader.Delimiter);
}
