using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Friends;
using Sixfold.Game.Parties;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>What can be done with a member of the party: by every member, by the member itself, and by the owner.</summary>
public sealed class TeamLobbyPlayerPopup : PopupController
{
    public Button? removeFromFriendsButton, addToFriendsButton, removeFromTeamButton, transferOwnership;

    /// <summary>Its texts stand in the order of <see cref="LobbyTeamType"/>.</summary>
    public DropDown? selectTeamDropdown;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IPartyService parties = null!;
    [Inject] private readonly IFriendService friends = null!;

    private TeamLobby.TeamLobbyMember lobbyMember = null!;

    private TeamLobby? OwnedLobby => parties.Current is { IsOwner: true } lobby ? lobby : null;

    /// <param name="member">The member that it is about.</param>
    /// <param name="pivotPosition">Where the popup stands against its anchor.</param>
    /// <param name="isDestroyAfterHide">It is good for one showing.</param>
    /// <param name="offset">Distance from its anchor.</param>
    public void Init(TeamLobby.TeamLobbyMember member, PivotPosition pivotPosition, bool isDestroyAfterHide, float offset)
    {
        (this.offset, lobbyMember) = (offset, member);
        InitPopup(pivotPosition, isDestroyAfterHide);
        var isKnown = PlayFabService.TryGetPlayFabId(out var me);
        var isSelf = isKnown && member.UserId == me;
        var isStranger = UserDBManager.userFriends.GetFriendStatus(member.UserId) is FriendStatus.None or FriendStatus.PlayerRejected;
        Offer(addToFriendsButton, isKnown && !isSelf && isStranger);
        Offer(removeFromFriendsButton, isKnown && !isSelf && !isStranger);
        var isOwner = OwnedLobby is not null;
        Offer(removeFromTeamButton, isOwner && !isSelf);
        Offer(transferOwnership, isOwner && !isSelf);
        Offer(selectTeamDropdown, isOwner || isSelf);
        FillTeams(isOwner);
    }

    /// <summary>Only once the touch that ends it has reached what it was meant for, and not while a team is being chosen.</summary>
    public override void Hide() => CallLater(HideUnlessChoosing, 0);

    /// <summary>A press may begin on one of its own buttons.</summary>
    public override void OnFingerDown(Finger finger) { }

    public void OnTeamSelected(int value)
    {
        UISoundType.DefaultButtonClick.Play();
        if (OwnedLobby is { } owned && lobbyMember.UserId != owned.LobbyOwner)
            owned.ForceSelectedTeam(lobbyMember.UserId, (LobbyTeamType)value);
        else
            parties.Current?.SelectTeam((LobbyTeamType)value);
        Hide();
    }

    public void OnAddFriendClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (friends.TryAddFriend(lobbyMember.UserId, lobbyMember.UserName, lobbyMember.AvatarId))
            Dispatch(NotificationType.ShowAlert, FriendAlerts.TellSent(localeService));
        Hide();
    }

    public void OnRemoveFriendClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (UserDBManager.userFriends.GetFriendRecord(lobbyMember.UserId, true) is { } friend)
            Dispatch(NotificationType.ShowAlert, FriendAlerts.AskToRemove(localeService, friends, friend));
        Hide();
    }

    public void OnMakeOwnerClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (OwnedLobby is not null)
        {
            var question = ShowAlertNotificationParams.Question(
                localeService, "ids_transfer_owner_title", "ids_transfer_owner_info", () => OwnedLobby?.TransferOwnershipTo(lobbyMember.UserId));
            question.Body = string.Format(CultureInfo.InvariantCulture, question.Body!, lobbyMember.UserName);
            Dispatch(NotificationType.ShowAlert, question);
        }
        Hide();
    }

    public void OnRemoveFromTeamClick()
    {
        UISoundType.DefaultButtonClick.Play();
        OwnedLobby?.RemoveMember(lobbyMember.UserId);
        Hide();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.OnLobbyGameStarted, (_, _) => base.Hide());
    }

    private static void Offer(Component? control, bool isShown) => control.SafeGetSceneObject().SafeSetActive(isShown);

    private void HideUnlessChoosing()
    {
        if (selectTeamDropdown is not { IsOpen: true })
            base.Hide();
    }

    private void FillTeams(bool isOwner)
    {
        if (selectTeamDropdown is not { } teams)
            return;
        teams.ClearOptions();
        teams.AddOptions(((string[])["ids_preferred_team", "ids_team1", "ids_team2"]).Select(localeService.GetString));
        teams.SetWithoutEvent((int)(lobbyMember.ForcedTeam != LobbyTeamType.None ? lobbyMember.ForcedTeam : lobbyMember.SelectedTeam));
        teams.Interactable = isOwner || lobbyMember.ForcedTeam == LobbyTeamType.None;
    }
}
