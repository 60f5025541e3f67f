using System.Collections.Specialized;
using System.Globalization;
using R3;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>Shows the running quick search: its countdown, and the pictures of the players found.</summary>
public sealed class LobbyMatchSearchPanel : DIBehaviour
{
    /// <summary>Long enough for a second click on the play button, where this panel appears, not to end the search that has just begun.</summary>
    private const float SecondsToCancel = 0.7f;

    public Label? searching_txt;

    public Button? cancel;

    /// <summary>One for each player of a match.</summary>
    public List<LobbyMatchSearchAvatarItem> avatars = [];

    /// <summary>Takes the countdown's place once the match begins.</summary>
    public SceneObject? searching_complete;

    /// <summary>Shown behind the player's profile while the search runs.</summary>
    public SceneObject? player_profile_searching_bg;

    /// <summary>What gives way to the panel.</summary>
    public SceneObject? idle_content;

    /// <summary>Opens and closes the chat of the players found.</summary>
    public StateablePanel? chat_panel;

    public TextChatWidget? chat_widget;

    /// <summary>Dead until there is a chat.</summary>
    public Button? chat_button;

    [Inject] private readonly IMatchLauncherService match_launcher_service = null!;
    [Inject] private readonly ILocaleService locale_service = null!;
    [Inject] private readonly IChatService chat_service = null!;

    /// <summary>The room whose chat is shown; blank before there is one.</summary>
    private string current_room = "";

    private bool wasChatOpened;
    private IDisposable? searching_stream;

    public bool IsChatOpen { get; private set; }

    public void Show()
    {
        StopWatching();
        FreePlaces();
        ShowComplete(false);
        SetOpen(true);
        SetCancel(false);
        CallLater(() => SetCancel(true), SecondsToCancel);

        foreach (var player in match_launcher_service.PlayersInRoom)
            Seat(player);
        ((INotifyCollectionChanged)match_launcher_service.PlayersInRoom).CollectionChanged += OnPlayersChanged;
        match_launcher_service.OnMatchSearchingFailed += Fail;
        match_launcher_service.OnPlayerSearchingComplete += Complete;
        match_launcher_service.OnJoinRoom += BeginChat;
        searching_stream = match_launcher_service.CurrentTimeout.Subscribe(ShowSeconds);
        match_launcher_service.LobbyPanelInit();
    }

    /// <summary>For the cancel button.</summary>
    public void CancelSearching()
    {
        StopWatching();
        UISoundType.DefaultButtonClick.Play();
        match_launcher_service.CancelSearching();
        SetOpen(false);
        FreePlaces();
    }

    public void OnChatClick() => OpenChat(!IsChatOpen);

    /// <summary>The search goes on.</summary>
    public void Hide()
    {
        StopWatching();
        SetOpen(false);
    }

    protected override void OnDestroy()
    {
        StopWatching();
        base.OnDestroy();
    }

    /// <summary>Opens the chat of the search's room, which lasts until the match begins.</summary>
    private void BeginChat()
    {
        match_launcher_service.OnJoinRoom -= BeginChat;
        if (chat_widget is null || Network.Client.CurrentRoom is not { } room)
            return;
        current_room = room.Name;
        wasChatOpened = false;
        chat_button?.Interactable = true;
        chat_widget.Owner.SetActive(true);
        chat_widget.Channel = current_room;
        chat_widget.onSubmitMessage += Say;
        chat_widget.ShowHistory();
        chat_service.AddPublishMessageListener(current_room, Hear);
    }

    private void Hear(string sender, string name, string message)
    {
        chat_widget!.AddLine(sender, name, message);
        // Open the chat at the first line, so that the player notices it. If the player closes it then, it stays closed.
        if (!wasChatOpened)
            OpenChat(true);
    }

    private void OpenChat(bool opens)
    {
        (IsChatOpen, wasChatOpened) = (opens, true);
        if (opens)
            chat_panel?.Open();
        else
            chat_panel?.Close();
    }

    private void Say(string message) => chat_service.Send(current_room, ChatMessageType.PublishChat, null, message);

    private void EndChat()
    {
        match_launcher_service.OnJoinRoom -= BeginChat;
        if (current_room.Length == 0)
            return;
        chat_service.RemovePublishMessageListener(current_room, Hear);
        current_room = "";
        // It goes with its screen.
        if (!chat_widget.Exists())
            return;
        chat_widget.onSubmitMessage -= Say;
        chat_widget.ClearHistory();
        if (IsChatOpen)
            OpenChat(false);
        chat_button?.Interactable = false;
        chat_widget.Owner.SetActive(false);
    }

    private void SetCancel(bool isPossible)
    {
        if (cancel.Exists())
            cancel.Interactable = isPossible;
    }

    private void ShowSeconds(int seconds)
    {
        searching_txt.Write(locale_service.Format("ids_looking_match", string.Create(CultureInfo.InvariantCulture, $"00:{Math.Max(0, seconds):00}")));
        if (seconds <= 0)
            Complete();
    }

    private void OnPlayersChanged(object? sender, NotifyCollectionChangedEventArgs change)
    {
        foreach (MatchLauncherService.SimplePlayer gone in change.OldItems ?? Array.Empty<object>())
            avatars.Find(place => !place.IsFree && place.Player.id == gone.id)?.Dispose();
        foreach (MatchLauncherService.SimplePlayer come in change.NewItems ?? Array.Empty<object>())
            Seat(come);
    }

    private void Seat(MatchLauncherService.SimplePlayer player)
    {
        var free = avatars.FindAll(place => place.IsFree);
        if (free.Count > 0)
            free[URandom.visual.Range(0, free.Count)].Init(player);
    }

    /// <summary>The faces stay until the level loads. Until then the match can still be lost, so failures are heard on.</summary>
    private void Complete()
    {
        StopWatching();
        match_launcher_service.OnMatchSearchingFailed += Fail;
        ShowComplete(true);
    }

    private void ShowComplete(bool isComplete)
    {
        searching_complete.SafeSetActive(isComplete);
        searching_txt.SafeGetSceneObject().SafeSetActive(!isComplete);
    }

    private void Fail()
    {
        StopWatching();
        UISoundType.DefaultButtonClick.Play();
        SetOpen(false);
        FreePlaces();
    }

    private void FreePlaces()
    {
        foreach (var place in avatars)
            place.Dispose();
    }

    private void SetOpen(bool isOpen)
    {
        Owner.SetActive(isOpen);
        player_profile_searching_bg.SafeSetActive(isOpen);
        idle_content.SafeSetActive(!isOpen);
        // Whoever pressed "Play" by keys finds the way back first.
        var pointer = World.Module<PointerModule>();
        if (isOpen && idle_content.Exists() && pointer.Focused?.Transform.IsBelow(idle_content.Transform) == true)
            pointer.Focus(Owner);
    }

    private void StopWatching()
    {
        if (match_launcher_service is null)
            return;
        ((INotifyCollectionChanged)match_launcher_service.PlayersInRoom).CollectionChanged -= OnPlayersChanged;
        match_launcher_service.OnMatchSearchingFailed -= Fail;
        match_launcher_service.OnPlayerSearchingComplete -= Complete;
        EndChat();
        searching_stream?.Dispose();
        searching_stream = null;
    }
}
