using System.Collections;
using System.Globalization;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Friends;
using Sixfold.Game.Services;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>The chat that all players share.</summary>
public sealed class GlobalChatWidget : TextChatWidget
{
    private const float SecondsBeforeListening = 1;

    /// <summary>How far below the clicked line its buttons hang.</summary>
    private const float ButtonsDrop = 20;

    /// <summary>What can be done about the writer of a line.</summary>
    public SceneObject? additional_user_buttons;

    /// <summary>Leads to where players meet outside the game; hidden while there is no such place.</summary>
    public SceneObject? discord_btn;

    /// <summary>Lights up on the button that opens the chat when a friend has written there.</summary>
    public SceneObject? newWords;

    /// <summary>Stands in place of the first line.</summary>
    public SceneObject? emptyNote;

    [Inject] private readonly IFriendService friends = null!;

    private string selected_message_user_id = "", selected_message_user_name = "";
    private Routine? hide_additional_buttons_routine;
    private bool is_open;

    public bool IsShowedAdditionalInfo { get; private set; }

    /// <summary>A line that isn't sent yet.</summary>
    public bool HasDraft => !string.IsNullOrEmpty(enterField?.Text);

    /// <summary>The panel has opened.</summary>
    public override void InitChat()
    {
        if (is_open)
            return;
        is_open = true;
        GlobalChatStaticListener.Init(chatService);
        discord_btn.SafeSetActive(PublisherSettings.Instance.CommunityAddress is not null);
        emptyNote.SafeSetActive(true);
        foreach (var line in GlobalChatStaticListener.Archive)
            Show(line);
        GlobalChatStaticListener.OnReceiveMessage += Show;
        ShowNews();
        Subscribe(NotificationType.ShowGlobalChatUserAdditionalButtons, ShowAdditionalButtons);
        Subscribe(NotificationType.OnFriendsListUpdate, OnFriendsChanged);
        enterField?.StartEditing();
    }

    /// <summary>The panel has closed. What is said meanwhile is there when it opens again.</summary>
    public void OnCloseChat()
    {
        if (!is_open)
            return;
        is_open = false;
        discord_btn.SafeSetActive(false);
        GlobalChatStaticListener.OnReceiveMessage -= Show;
        Unsubscribe(NotificationType.ShowGlobalChatUserAdditionalButtons, ShowAdditionalButtons);
        Unsubscribe(NotificationType.OnFriendsListUpdate, OnFriendsChanged);
        additional_user_buttons.SafeSetActive(false);
        ClearHistory();
    }

    /// <summary>Waits for the end of the frame, since the touch that hides the buttons may be a press on one of them.</summary>
    public void HideAdditionalButtons()
    {
        hide_additional_buttons_routine?.Stop();
        hide_additional_buttons_routine = StartRoutine(Hide());
    }

    public void ManualSendMessage()
    {
        if (HasDraft)
            TrySendMessage(enterField!.Text);
    }

    public void SendChatMessage(string message) => chatService.Send(
        GlobalChatStaticListener.GLOBAL_CHANNEL, ChatMessageType.PublishChat, null,
        string.Create(CultureInfo.InvariantCulture, $"{playerDataService.PlayerAvatarID}{GlobalChatWidgetItem.Separator}{message}"));

    public void AddUserToFriendList()
    {
        UISoundType.DefaultButtonClick.Play();
        if (friends.TryAddFriend(selected_message_user_id, selected_message_user_name, 0))
            Dispatch(NotificationType.ShowAlert, FriendAlerts.TellSent(localeService));
    }

    public void ReportUser()
    {
        UISoundType.DefaultButtonClick.Play();
        Dispatch(NotificationType.ShowAlert, FriendAlerts.TellReported(localeService));
    }

    public void OnDiscordClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (PublisherSettings.Instance.CommunityAddress is { } community)
            Links.Open(community);
    }

    protected override void OnChatInitialized()
    {
        Channel = GlobalChatStaticListener.GLOBAL_CHANNEL;
        onSubmitMessage += SendChatMessage;
        GlobalChatStaticListener.OnReceiveMessage += ShowNews;
        ShowNews();
        CallLater(() => GlobalChatStaticListener.Init(chatService), SecondsBeforeListening);
    }

    protected override void OnDestroy()
    {
        OnCloseChat();
        GlobalChatStaticListener.OnReceiveMessage -= ShowNews;
        base.OnDestroy();
    }

    protected override void CheckMessagesCount(TextChatWidgetItem? item) => KeepNewest(item, GlobalChatStaticListener.MAX_ARCHIVE_MESSAGES);

    private void Show(ArchiveChatMessage line)
    {
        emptyNote.SafeSetActive(false);
        AddLine(line.sender_id, line.sender_name, line.message);
    }

    private void ShowNews(ArchiveChatMessage? line = null)
    {
        GlobalChatStaticListener.HasNewFromFriends &= !is_open;
        newWords.SafeSetActive(GlobalChatStaticListener.HasNewFromFriends);
    }

    private void ShowAdditionalButtons(NotificationType type, NotificationParams? sent)
    {
        if (sent?.GetData is not ChatAdditionalInfo info || !additional_user_buttons.Exists())
            return;
        hide_additional_buttons_routine?.Stop();
        (selected_message_user_id, selected_message_user_name) = (info.user_id, info.user_name);
        var place = (RectTransform)additional_user_buttons.Transform;
        // Beside the lowest lines there is no room below.
        var lowest = ((RectTransform)messagesScrollRect.Transform).ToWorld(new Vector3(((RectTransform)messagesScrollRect.Transform).Min, 0)).Y + place.Size.Y;
        place.Position = place.Position with { Y = Math.Max(lowest, info.message_transform.Position.Y - ButtonsDrop) };
        additional_user_buttons.SetActive(true);
        IsShowedAdditionalInfo = true;
    }

    private void OnFriendsChanged(NotificationType type, NotificationParams? sent)
    {
        foreach (var row in messagesScrollRect.Content.Children)
            row.Get<GlobalChatWidgetItem>()?.ShowUserButton();
    }

    private IEnumerator Hide()
    {
        yield return Wait.FrameEnd;
        additional_user_buttons.SafeSetActive(false);
        IsShowedAdditionalInfo = false;
    }
}
