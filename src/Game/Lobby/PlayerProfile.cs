using System.Globalization;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Friends;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>The side panel with the player's standing, friends and requests. The chat has a panel of its own that slides alike.</summary>
public sealed partial class PlayerProfile : DIBehaviour
{
    /// <summary>Where it hangs while it is closed and open, in reference pixels.</summary>
    public float closePositionX, openPositionX;

    public float timeOpenClose = 0.2f;
    public Ease easeType = Ease.OutCubic;

    /// <summary>Hidden while a panel is open.</summary>
    public SceneObject? openButton;

    /// <summary>Shown on that button while a request waits for the player's answer.</summary>
    public SceneObject? newRequest;

    public Label? playerName;
    public PlayerAvatar? playerAvatar;
    public Image? rankIcon;
    public Label? rankName, ratingLeftText;
    public Slider? rankProgress;
    public PlayerProfileMenu? playerProfileMenu;
    public ScrollView friendsScrollRect = null!, invitesScrollRect = null!;

    /// <summary>Stand in lists without a row.</summary>
    public SceneObject? noFriends, noInvites;

    public FriendInfoItem friendItemTemplate = null!;
    public FriendItemPopup? friendsPopupTemplate;

    /// <summary>Distance of a friend's menu from its button.</summary>
    public float friendPopupOffset;

    public PivotPosition friendPopupPivot = PivotPosition.TopRight;

    public RectTransform? chatPanel, chatButton;
    public float chatClosePositionX, chatOpenPositionX;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IPlayerDataService playerDataService = null!;

    private bool isOpen, withChat, isSliding;

    /// <summary>Something lies over the panel, and touches are meant for that.</summary>
    private bool dontAutoClose;

    /// <summary>What slides.</summary>
    private RectTransform Moving => withChat && chatPanel.Exists() ? chatPanel : (RectTransform)Transform;

    private GlobalChatWidget? Chat => chatPanel.Exists() ? chatPanel.Owner.GetInChildren<GlobalChatWidget>() : null;

    private bool IsCovered
    {
        get
        {
            var middle = Moving.ToWorld(new Vector3((Moving.Min + Moving.Max) / 2, 0));
            return World.Module<PointerModule>().Pick(new Vector2(middle.X, middle.Y)) is { } top && !top.Transform.IsBelow(Moving);
        }
    }

    /// <summary>1 while it is closed, 0 while it is open.</summary>
    public float GetPercentExpanded() =>
        Moving.AnchoredPosition.X / (withChat ? chatClosePositionX - chatOpenPositionX : closePositionX - openPositionX);

    /// <summary>Open, or on its way.</summary>
    public bool IsInSight => GetPercentExpanded() < 1;

    public void Open() => Open(chat: false);

    public void OpenWithChat() => Open(chat: true);

    public void Close()
    {
        playerProfileMenu?.OnProfileClose();
        UISoundType.VIPButtonClick.Play();
        isOpen = false;
        Slide(withChat ? chatClosePositionX : closePositionX, () => Chat?.OnCloseChat());
    }

    public void ChangeAnchoredPos(float x) => Moving.AnchoredPosition = Moving.AnchoredPosition with { X = x };

    public void OnSearchFriendClick()
    {
        UISoundType.DefaultButtonClick.Play();
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.SearchFriendDialog));
    }

    public void OnStatsViewButtonClick()
    {
        UISoundType.DefaultButtonClick.Play();
        World.Find<MainMenuWidget>()?.OpenOverTab(ViewName.StatsScreen);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        playerName.Write(playerDataService.PlayerName);
        playerAvatar?.SetAvatar(AvatarsData.Instance.GetAvatarById(playerDataService.PlayerAvatarID).icon);
        Subscribe(NotificationType.PlayFabUpdateName, (_, sent) => playerName.Write(sent?.GetData as string));
        Subscribe(NotificationType.ShowAlert, (_, _) => dontAutoClose |= Owner.IsActiveInHierarchy);
        // The touch that closes the alert is not meant for the panel either.
        Subscribe(NotificationType.CloseAlert, (_, _) => CallLater(() => dontAutoClose = false, 0));
        Show((RectTransform)Transform, false);
        Show(chatPanel, false);
        FillLists();
    }

    protected override void OnDestroy()
    {
        UserDBManager.ProfileReplaced -= friends.ListFriends;
        base.OnDestroy();
    }

    protected override void OnEnable()
    {
        World.Module<InputModule>().FingerTap += FingerTap;
        ShowRank();
    }

    protected override void OnDisable()
    {
        World.Module<InputModule>().FingerTap -= FingerTap;
        if (!isOpen && !isSliding)
            return;
        // Whatever made room for the panel goes back to its place.
        isOpen = false;
        Tween.Stop(this);
        ChangeAnchoredPos(withChat ? chatClosePositionX : closePositionX);
        Chat?.OnCloseChat();
        EndSlide();
    }

    protected override void OnFrame()
    {
        if (!isOpen || !Input.IsPressed(Key.Escape) || dontAutoClose || IsCovered || PopupController.FindShown(World) is not null)
            return;
        Input.TakePress(Key.Escape);
        if (withChat && Chat is { IsShowedAdditionalInfo: true } chat)
            chat.HideAdditionalButtons();
        else
            Close();
    }

    /// <summary>What is closed costs nothing, and no key leads to it.</summary>
    private static void Show(RectTransform? panel, bool isShown)
    {
        if (panel.Exists() && panel.Get<CanvasGroup>() is { } group)
            (group.Alpha, group.Interactable, group.BlocksInput) = (isShown ? 1 : 0, isShown, isShown);
    }

    private void Open(bool chat)
    {
        if (isOpen || isSliding)
            return;
        withChat = chat;
        isOpen = true;
        UISoundType.OpenPlayerProfile.Play();
        Slide(chat ? chatOpenPositionX : openPositionX, () =>
        {
            if (withChat)
                Chat?.InitChat();
        });
    }

    private void Slide(float to, Action arrived)
    {
        isSliding = true;
        Show(Moving, true);
        World.Find<ToastColumn>()?.Panel = Moving;
        openButton.SafeSetActive(!isOpen);
        Dispatch(NotificationType.OnPlayerProfileStartOpenClose, PlayerProfileStartOpenCloseParams.Get(this));
        Tween.Stop(this);
        Tween.Value(this, Moving.AnchoredPosition.X, to, timeOpenClose, ChangeAnchoredPos, easeType).OnEnd(() =>
        {
            arrived();
            EndSlide();
        });
    }

    private void EndSlide()
    {
        isSliding = false;
        Show(Moving, isOpen);
        openButton.SafeSetActive(!isOpen);
        Dispatch(NotificationType.OnPlayerProfileCompleteOpenClose);
    }

    private void ShowRank()
    {
        var rank = playerDataService.Rank;
        rankIcon?.Sprite = RankIcons.Instance.GetSpriteByRank(rank);
        rankName.Write($"{rank.ToString(CultureInfo.InvariantCulture)}. {localeService.GetString($"ids_rank{rank}")}");
        var next = DBManager.playerRankTable.GetRecordById<PlayerRankRecord>(rank + 1);
        ratingLeftText.Write(next is null ? "" : localeService.Format("ids_to_next_rank", next.raiting - playerDataService.Rating));
        if (rankProgress is null)
            return;
        var from = DBManager.playerRankTable.GetRecordById<PlayerRankRecord>(rank)?.raiting ?? 0;
        rankProgress.NormalizedValue = next is null ? 1 : (float)(playerDataService.Rating - from) / (next.raiting - from);
    }

    /// <summary>A touch beside the open panel closes it.</summary>
    private void FingerTap(Finger finger)
    {
        if (withChat && Chat is { IsShowedAdditionalInfo: true } chat)
        {
            chat.HideAdditionalButtons();
            return;
        }

        if (dontAutoClose || !isOpen || Moving.ContainsScreenPoint(finger.Position) || (withChat && chatButton?.ContainsScreenPoint(finger.Position) == true))
            return;
        // A dialog over the lobby takes all touches, and a toast its own.
        if (!IsCovered && World.Find<ToastColumn>()?.IsOnToast(finger.Position) != true)
            Close();
    }
}
