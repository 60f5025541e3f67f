using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Social;

/// <summary>
/// Lines of a chat and a field to write one. The widget's owner sends what <see cref="onSubmitMessage"/> tells, and passes on what the chat
/// delivers, the player's own lines included.
/// </summary>
public class TextChatWidget : DIBehaviour
{
    public ScrollView messagesScrollRect = null!;
    public TextChatWidgetItem messageItemTemplate = null!;
    public TextInput? enterField;

    /// <summary>A second field that some panels have.</summary>
    public TextInput? origin_input;

    public int minMessageLength = 1, maxMessageLength = 200;

    /// <summary>{0} is the text.</summary>
    public string infoMessageFormat = "{0}";

    /// <summary>{0} is the writer's name and {1} what he wrote.</summary>
    public string currentUserFormat = "{0}: {1}", otherUsersFormat = "{0}: {1}";

    [Inject] protected readonly ILocaleService localeService = null!;
    [Inject] protected readonly IPlayerDataService playerDataService = null!;
    [Inject] protected readonly IChatService chatService = null!;

    private readonly Queue<TextChatWidgetItem> messages_queue = new();
    private int maxMessagesCount = 25;

    /// <summary>The player wrote a line.</summary>
    public event Action<string>? onSubmitMessage;

    /// <summary>When there are more rows than this, the oldest are removed.</summary>
    public int MaxMessagesCount
    {
        get => maxMessagesCount;
        set
        {
            maxMessagesCount = value;
            CheckMessagesCount(null);
        }
    }

    /// <summary>Where its owner sends the lines.</summary>
    public string Channel { get; set; } = "";

    /// <summary>Forgets what was written in the chats that come and go with a search or a party.</summary>
    public static void ClearTempHistory() => ChatHistory.Clear();

    public virtual void InitChat() { }

    public void ClearHistory()
    {
        messages_queue.Clear();
        messagesScrollRect.Content.DestroyChildren();
    }

    public void SendMessageFromOrigin() => TrySendMessage(origin_input?.Text ?? "");

    public virtual void TrySendMessageFromInputField() => TrySendMessage(enterField?.Text.Trim() ?? "");

    public virtual void OnSelectInputField(string text)
    {
        if (string.IsNullOrWhiteSpace(enterField?.Text))
            enterField?.SetWithoutEvent("");
        origin_input?.SetWithoutEvent("");
    }

    /// <summary>What can't be sent now stays in the field, and the player is told.</summary>
    public virtual void TrySendMessage(string message)
    {
        UISoundType.UpgradeArsenalItem.Play();
        var line = message.Trim();
        if (line.Length == 0 || line.Length < minMessageLength)
            return;
        // Keeps the field open, so that the player can write the next line at once.
        if (enterField is not null)
            CallLater(enterField.StartEditing, 0);
        if (!chatService.CanChatInChannel(Channel))
        {
            AddInfo(localeService.GetString("ids_chat_away"));
            return;
        }
        if (!chatService.TakeLine())
        {
            AddInfo(localeService.GetString("ids_chat_fast"));
            return;
        }
        onSubmitMessage?.Invoke(line.Length > maxMessageLength ? line[..maxMessageLength] : line);
        origin_input?.SetWithoutEvent("");
        enterField?.SetWithoutEvent("");
    }

    /// <summary>Shows again what all panels have shown since it was last cleared.</summary>
    public virtual void ShowHistory()
    {
        foreach (var (sender, name, message) in ChatHistory.Lines)
            if (name is null)
                AddInfo(message);
            else
                AddLine(sender, name, message);
    }

    /// <summary>Shows a line of a channel: see <see cref="IChatService.AddPublishMessageListener"/>.</summary>
    public virtual void OnGetUserMessage(string sender_id, string sender_name, string message)
    {
        ChatHistory.Remember(sender_id, sender_name, message);
        AddLine(sender_id, sender_name, message);
    }

    /// <summary>Shows a line without adding it to <see cref="ChatHistory"/>.</summary>
    public void AddLine(string? sender, string name, string message) =>
        AddRow(sender is not null && sender == PlayFabService.OwnId ? currentUserFormat : otherUsersFormat, sender, name, message);

    /// <summary>Shows a notice in a line of its own.</summary>
    public virtual void OnGetInfoMessage(string? senderId, string message)
    {
        ChatHistory.Remember(senderId, null, message);
        AddInfo(message);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        enterField?.CharacterLimit = maxMessageLength;
        origin_input?.CharacterLimit = maxMessageLength;
        // Another window may show fewer lines.
        messagesScrollRect.Viewport.Changed += _ => ShowNewest();
        OnChatInitialized();
    }

    protected virtual void OnChatInitialized() { }

    protected void AddInfo(string message) => AddRow(infoMessageFormat, null, null, message);

    /// <param name="item">The newest row; null when only the limit has changed.</param>
    protected virtual void CheckMessagesCount(TextChatWidgetItem? item) => KeepNewest(item, maxMessagesCount);

    protected void KeepNewest(TextChatWidgetItem? item, int most)
    {
        if (item is not null)
            messages_queue.Enqueue(item);
        while (messages_queue.Count > most)
            messages_queue.Dequeue().Owner.Destroy();
    }

    private void AddRow(string format, string? sender, string? name, string message)
    {
        var row = messageItemTemplate.Owner.Copy(messagesScrollRect.Content).Get<TextChatWidgetItem>()!;
        row.InitWithMessage(format, sender, name, message);
        CheckMessagesCount(row);
        ShowNewest();
    }

    private void ShowNewest()
    {
        if (Owner.IsActiveInHierarchy)
            StartRoutine(ScrollChat());
    }

    private IEnumerator ScrollChat()
    {
        yield return null;
        messagesScrollRect.ScrollToBottom();
    }
}
