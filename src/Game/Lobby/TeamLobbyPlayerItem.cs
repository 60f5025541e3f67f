using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Parties;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>A place in one of a party's teams, free or with a member.</summary>
public sealed class TeamLobbyPlayerItem : DIBehaviour
{
    /// <summary>Opacity of a member who has the party's screen closed.</summary>
    private const float AwayAlpha = 0.5f;

    public CanvasGroup? avaGroup;
    public Image? avaIcon;

    /// <summary>Mark the party's owner.</summary>
    public SceneObject? ownerMark, ownerEpicMark;

    public Label? nameField;
    public Image? rankIcon;

    /// <summary>What is seen with a member, and without.</summary>
    public SceneObject? content, empty;

    public Button? menuButton;
    public VoiceSign? voiceGroup;

    [Inject] private readonly IPartyService parties = null!;
    [Inject] private readonly IVoiceService voiceService = null!;

    private TeamLobby.TeamLobbyMember? lobbyMember;
    private Action<RectTransform, TeamLobby.TeamLobbyMember>? showPopup;

    /// <summary>The place is free, or its member has the party's screen closed.</summary>
    private bool IsEmpty => lobbyMember is not { Status: > 0 };

    /// <param name="member">Null for a free place.</param>
    /// <param name="isOwner">The member is the party's owner.</param>
    /// <param name="showPopup">Opens the menu for the member, beside the member's button.</param>
    public void UpdateItem(TeamLobby.TeamLobbyMember? member, bool isOwner, Action<RectTransform, TeamLobby.TeamLobbyMember>? showPopup)
    {
        if (!Started)
            App.Inject(this);
        // Close the menu of the member who had this place before.
        if (member?.UserId != lobbyMember?.UserId)
            content.SafeSetActive(false);
        (lobbyMember, this.showPopup) = (member, showPopup);
        content.SafeSetActive(member is not null);
        empty.SafeSetActive(member is null);
        if (member is null)
            return;
        nameField.Write(member.UserName);
        avaIcon?.Sprite = AvatarsData.Instance.GetAvatarById(member.AvatarId).icon;
        rankIcon?.Sprite = RankIcons.Instance.GetSpriteByRank(DBManager.playerRankTable.GetRecordByRaiting(member.UserRating)?.id ?? 1);
        ownerMark.SafeSetActive(isOwner);
        ownerEpicMark.SafeSetActive(isOwner);
        ShowPresence();
    }

    public void OnMenuClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (lobbyMember is { } member && menuButton is not null)
            showPopup?.Invoke((RectTransform)menuButton.Transform, member);
    }

    /// <summary>Turns the player's own microphone on or off, or silences another member on this device.</summary>
    public void OnMuteClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (IsEmpty)
            return;
        var id = lobbyMember!.UserId;
        var isOwn = id == PlayFabService.OwnId;
        if (voiceService.GetLocalUserID.Length > 0 && (!isOwn || Platforms.Microphone.IsGranted))
            voiceService.SetMute(id, !voiceService.GetMute(id, out _));
        else if (isOwn)
            Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.MicrophonePermissionDialog));
    }

    protected override void OnFirstFrame() => StartRoutine(WatchPresence());

    protected override void OnFrame()
    {
        if (lobbyMember is not { } member)
            return;
        var speaker = voiceService.FindSpeaker(member.UserId);
        voiceGroup?.Show(voiceService.GetMute(member.UserId, out _), speaker is { IsPlaying: true }, speaker is { IsSilenced: true });
        if (speaker is { Actor.IsLocal: false, IsSilent: var isSilent } && parties.Current?.NoteMicrophone(member.UserId, !isSilent) == true)
            Dispatch(NotificationType.OnLobbyMemberMicrophoneState, new LobbySwitchParams(member.UserId, member.UserName, !isSilent));
    }

    private IEnumerator WatchPresence()
    {
        while (true)
        {
            if (lobbyMember is { } member && parties.Current?.GetLobbyMember(member.UserId) is { } fresh)
            {
                lobbyMember = fresh;
                ShowPresence();
            }
            yield return Wait.Seconds(1);
        }
    }

    private void ShowPresence() => avaGroup?.Alpha = IsEmpty ? AwayAlpha : 1;
}
