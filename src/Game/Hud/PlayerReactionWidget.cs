using System.Collections;
using System.Globalization;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Friends;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>
/// Lets the player say something short to another player or to all, show an emoticon, ask for friendship or report the other one.
/// </summary>
public sealed class PlayerReactionWidget : BaseViewController
{
    /// <summary>Room to the screen's edges.</summary>
    private const float Margin = 16;

    /// <summary>From the middle of a button to where the widget begins.</summary>
    private const float ButtonRoom = 56;

    public SceneObject? mainContent;
    public SceneObject? buttonsGroup;
    public SceneObject? messageLocker;
    public Button? addFriendButton;

    /// <summary>Tells who will read it.</summary>
    public Label? addresseeText;

    /// <summary>A <see cref="ReactionMessageItem"/>.</summary>
    public SceneObject? messageItem;

    public SceneObject? messagesParent;

    /// <summary>A <see cref="ReactionEmoticonItem"/>.</summary>
    public SceneObject? emoticonItem;

    public SceneObject? emoticonsParent;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IGameService gameService = null!;
    [Inject] private readonly IFriendService friends = null!;

    private ReactionMessageItem? currentMessage;
    private ReactionEmoticonItem? currentEmoticon;
    private PlayerGameInfo? gameInfo;
    private int toActorId = BaseGameMode.Everybody;
    private float sendReactionDelay;

    /// <summary>False while the widget fades in, when nothing closes it yet.</summary>
    private bool IsOpen => canvasGroup is null or { Alpha: >= 0.8f };

    public override void InitWithData(object? data)
    {
        base.InitWithData(data);
        var asked = PlayerReactionData.Read(data);
        (toActorId, sendReactionDelay) = (asked.To, asked.Delay);
        StartRoutine(Place(asked.Place));
        // It covers nothing: without this, Tab would go through all that lies behind first.
        World.Module<PointerModule>().Focus(mainContent);
        buttonsGroup?.SetActive(toActorId != BaseGameMode.Everybody);
        gameInfo = toActorId == BaseGameMode.Everybody ? null : gameService.gameMode?.GetPlayerGameInfoById(toActorId);
        LockWords(asked.AllowsWords);
        addresseeText.Write(gameInfo is null ? localeService.GetString("ids_reaction_to_all") : localeService.Format("ids_reaction_to", gameInfo.name ?? ""));
        FriendAlerts.Offer(addFriendButton, gameInfo is not null && WasAsked(gameInfo), gameInfo is not null && CanBeAsked(gameInfo));
        messagesParent?.Transform.DestroyChildren();
        emoticonsParent?.Transform.DestroyChildren();
        StartRoutine(FillMessages());
        if (gameInfo is not { HasLeft: true })
            StartRoutine(FillEmoticons());
    }

    public void OnAddFriendClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (gameInfo is { IsPlainBot: true })
            Refuse(gameInfo.name);
        // A player who has left the match is asked as well, though a bot has taken the place in it.
        else if (gameInfo is not null && friends.TryAddFriend(gameInfo.playfabId, gameInfo.name ?? "", gameInfo.avatarId))
            Tell("ids_add_friend_title", "ids_add_friend_sended", "ids_friends_tip");
        CloseItself();
    }

    public void OnReportClick()
    {
        UISoundType.DefaultButtonClick.Play();
        Tell("ids_enough_alert_title", "ids_report_send_body", null);
        CloseItself();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        // A widget that was open during the fight closes with it. It can be opened anew over the result.
        Subscribe(NotificationType.OnGameResult, (_, _) => CloseItself(instant: true));
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (IsOpen && !FrontLayer.IsTaken && (Input.TakePress(Key.Escape) || Input.TakePress(Key.Enter)))
            CloseItself();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        World.Module<InputModule>().FingerTap += FingerTap;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        World.Module<InputModule>().FingerTap -= FingerTap;
    }

    /// <summary>
    /// Opens above the button, or below it where there is no room above, so that a second click doesn't press one of the widget's own
    /// buttons.
    /// </summary>
    private IEnumerator Place(Vector3 place)
    {
        if (mainContent?.Transform is not RectTransform rect)
            yield break;
        for (var i = 0; i < 2; i++)
        {
            var room = World.Module<CameraModule>().ScreenSize;
            var (low, high) = (new Vector2(Margin) - rect.Min, room - new Vector2(Margin) - rect.Max);
            var above = place.Y + ButtonRoom;
            var goal = new Vector2(place.X, above <= high.Y ? above : place.Y - ButtonRoom - rect.Max.Y);
            rect.Position = new Vector3(Vector2.Max(low, Vector2.Min(goal, high)), 0);
            // Its size is settled by then.
            yield return Wait.FrameEnd;
        }
    }

    /// <summary>Says why there is nothing to say.</summary>
    private void LockWords(bool isAllowed)
    {
        var hasLeft = gameInfo is { HasLeft: true };
        messageLocker?.SetActive(!isAllowed || hasLeft);
        if (messageLocker?.GetInChildren<LocalizedItem>() is not { } reason)
            return;
        reason.stringId = hasLeft ? "ids_reaction_left" : "ids_reaction_said";
        reason.ApplyLocalizedString();
    }

    private bool WasAsked(PlayerGameInfo info) => !info.IsPlainBot && UserDBManager.userFriends.GetFriendStatus(info.playfabId) == FriendStatus.WaitFriendConfirmation;

    private bool CanBeAsked(PlayerGameInfo info) => info.IsPlainBot
        || (UserDBManager.userFriends.GetFriendStatus(info.playfabId) is FriendStatus.None or FriendStatus.PlayerRejected or FriendStatus.WaitPlayerConfirmation
            && gameService.gameMode?.GetOwnerPlayer()?.playfabId is { } own && !string.IsNullOrWhiteSpace(own) && own != info.playfabId);

    /// <summary>Bots refuse a friendship at once.</summary>
    private void Refuse(string? name)
    {
        var alert = ShowAlertNotificationParams.Notice(localeService, "ids_add_friend_title", "ids_add_friend_refused");
        alert.Body = localeService.Format("ids_add_friend_refused", name ?? "");
        Dispatch(NotificationType.ShowAlert, alert);
    }

    /// <summary>Keeps empty lines in the list: a line is known by its place.</summary>
    private IEnumerator FillMessages()
    {
        var texts = localeService.GetStrings(BaseGameMode.ReactionTexts);
        for (var i = 0; i < texts.Length && messageItem is not null && messagesParent is not null; i++)
        {
            if (texts[i].Length == 0)
                continue;
            var item = messageItem.Copy(messagesParent.Transform).Get<ReactionMessageItem>()!;
            (item.Message, item.Id) = (texts[i], string.Create(CultureInfo.InvariantCulture, $"{BaseGameMode.ReactionTexts}{i + 1}"));
            item.OnSelect += OnSelectMessage;
            yield return null;
        }
    }

    private IEnumerator FillEmoticons()
    {
        if (emoticonItem is null || emoticonsParent is null)
            yield break;
        foreach (var emoticon in EmoticonsData.Instance.GetAllEmoticons)
        {
            var item = emoticonItem.Copy(emoticonsParent.Transform).Get<ReactionEmoticonItem>()!;
            (item.Icon, item.Id) = (emoticon.icon, emoticon.id);
            item.OnSelect += OnSelectEmoticon;
            yield return null;
        }
    }

    private void OnSelectMessage(ReactionMessageItem item)
    {
        Unselect();
        currentMessage = item;
        Send(ReactionType.Message, item.Id);
    }

    private void OnSelectEmoticon(ReactionEmoticonItem item)
    {
        Unselect();
        currentEmoticon = item;
        Send(ReactionType.Emoticon, item.Id.ToString(CultureInfo.InvariantCulture));
    }

    private void Unselect()
    {
        currentMessage?.UnselectItem();
        currentEmoticon?.UnselectItem();
        (currentMessage, currentEmoticon) = (null, null);
    }

    private void Send(ReactionType type, string reactionId)
    {
        UISoundType.DefaultButtonClick.Play();
        object[] reaction = [Network.Client.LocalPlayer.ActorNumber, toActorId, type, reactionId, sendReactionDelay];
        Dispatch(NotificationType.OnReactionChanged, new NotificationParams(reaction));
        CloseItself();
    }

    private void FingerTap(Finger finger)
    {
        if (IsOpen && mainContent?.Transform is RectTransform rect && !rect.ContainsScreenPoint(finger.Position))
            CloseItself();
    }

    private void Tell(string title, string body, string? tip) => Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Notice(localeService, title, body, tip));
}
