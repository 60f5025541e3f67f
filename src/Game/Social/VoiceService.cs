using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;
using Sixfold.Online;
using Sixfold.Online.Rooms;
using Sixfold.Online.Voice;

namespace Sixfold.Game.Social;

/// <inheritdoc cref="IVoiceService"/>
[InjectionAlias(typeof(IVoiceService))]
public sealed class VoiceService : Service, IVoiceService, IVoiceTarget
{
    private const float PermissionPause = 0.2f;
    private const float HeadsetPause = 0.5f;

    private readonly List<Speaker> speakers = [];

    /// <summary>Whom the player has silenced, or wants to hear whatever his option says: also in the next room.</summary>
    private readonly Dictionary<string, bool> silenced = [];

    [Inject] private readonly IPlayFabService playfabService = null!;
    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly GameSettings gameSettings = null!;
    [Inject] private readonly ApplicationSettings applicationSettings = null!;

    private VoiceClient? voiceConnection;
    private VoiceRecorder? recorder;
    private Routine? checkAuthorizedMicrophonePermission;
    private Routine? checkHeadsetPluggedIn;

    public event Action<Speaker?>? SpeakerCreated;

    public event Action? Connected;

    public bool IsConnected => voiceConnection is { IsConnected: true };

    public bool IsAuthorizedMicrophonePermission => Platforms.Microphone.IsGranted;

    public string GetLocalUserID => IsConnected ? playfabService.PlayFabId ?? "" : "";

    private bool IsMicrophoneAllowed => gameSettings.IsMicrophoneEnabled && IsAuthorizedMicrophonePermission;

    private bool IsMicrophoneWanted => IsMicrophoneAllowed && Platforms.Microphone.HasHeadset;

    /// <summary>The one to join, or joined last.</summary>
    private string RoomName { get; set; } = "";

    public void ConnectNow(string? roomName)
    {
        if (GameSettings.is_offline_mode)
            return;
        Disconnect();
        if (!string.IsNullOrEmpty(roomName))
            RoomName = roomName;
        if (playfabService is not { PlayFabId: { } id, PhotonAuthToken: { } token })
        {
            LogWarning("Without a login there is no talk.");
            return;
        }
        voiceConnection ??= new VoiceClient(this) { CallbackFailed = static error => Engine.Log.Exception(error, "a voice room's news") };
        voiceConnection.Connect(PlayerBackend.Address, new Credentials(id, token), applicationSettings.appVersionPUN, RoomName);
        // Known to the others from the first moment.
        voiceConnection.SetProperty(Speaker.MuteProperty, !IsMicrophoneWanted);
    }

    public void Disconnect()
    {
        voiceConnection?.Disconnect();
        LeaveRoom();
    }

    public Speaker? FindSpeaker(string? userId)
    {
        // Asked each frame by every row that shows a voice.
        foreach (var speaker in speakers)
            if (speaker.UserId == userId)
                return speaker;
        return null;
    }

    public bool GetMute(string? userId, out bool localValue)
    {
        localValue = false;
        if (!IsConnected || string.IsNullOrEmpty(userId))
            return true;
        localValue = userId == GetLocalUserID;
        if (localValue)
            return FindSpeaker(userId) is { IsSilent: true };
        return FindSpeaker(userId) is not { IsMuted: false, IsSilent: false };
    }

    public void SetMute(string userId, bool muted)
    {
        if (!IsConnected)
            return;
        if (userId != GetLocalUserID)
        {
            FindSpeaker(userId)?.IsMuted = muted;
            silenced[userId] = muted;
            return;
        }
        if (!muted && !Platforms.Microphone.HasHeadset)
        {
            ShowHeadsetAlert();
            muted = true;
        }
        MuteOwn(muted);
        gameSettings.IsMicrophoneEnabled = !muted;
    }

    void IVoiceTarget.OnConnected() => Connected?.Invoke();

    void IVoiceTarget.OnJoinedRoom()
    {
        checkAuthorizedMicrophonePermission = StartRoutine(CheckAuthorizedMicrophonePermission());
        SpeakerCreated?.Invoke(null);
        foreach (var player in voiceConnection!.Players.ToArray())
            OnSpeakerCreated(player);
        checkHeadsetPluggedIn = StartRoutine(CheckHeadsetPluggedIn());
    }

    void IVoiceTarget.OnPlayerEntered(VoicePlayer player)
    {
        SpeakerCreated?.Invoke(null);
        OnSpeakerCreated(player);
    }

    void IVoiceTarget.OnPlayerLeft(VoicePlayer player)
    {
        if (speakers.Find(speaker => speaker.Actor == player) is not { } gone)
            return;
        speakers.Remove(gone);
        gone.Owner.Destroy();
    }

    void IVoiceTarget.OnJoinFailed(JoinError error) => LogWarning("The voice room lets nobody in: {0}", error);

    void IVoiceTarget.OnDisconnected(DisconnectCause cause)
    {
        LogWarning("The talk was cut off: {0}", cause);
        LeaveRoom();
    }

    protected override void OnFrame() => voiceConnection?.Poll();

    protected override void OnDestroy()
    {
        recorder?.Dispose();
        voiceConnection?.Dispose();
        base.OnDestroy();
    }

    /// <summary>Leaves the player's option alone: he still wants to be heard when his microphone is away for once.</summary>
    private void MuteOwn(bool muted)
    {
        recorder?.Transmit(!muted, Platforms.Microphone);
        voiceConnection!.SetProperty(Speaker.MuteProperty, muted);
    }

    private void LeaveRoom()
    {
        checkAuthorizedMicrophonePermission?.Stop();
        checkHeadsetPluggedIn?.Stop();
        recorder?.Transmit(false, Platforms.Microphone);
        foreach (var speaker in speakers)
            speaker.Owner.Destroy();
        speakers.Clear();
    }

    private void OnSpeakerCreated(VoicePlayer player)
    {
        var speaker = World.Content.Load<Speaker>("Match/Speaker")!.Copy(Transform);
        speaker.Owner.Name = $"Speaker #{player.ActorNumber}: {player.UserId}";
        speaker.Link(player);
        speakers.Add(speaker);
        if (player.IsLocal)
            MuteOwn(!IsMicrophoneWanted);
        else
            ListenTo(speaker);
        SpeakerCreated?.Invoke(speaker);
    }

    private void ListenTo(Speaker speaker) => speaker.IsMuted = silenced.GetValueOrDefault(speaker.UserId, !gameSettings.IsSpeakersEnabled);

    private IEnumerator CheckAuthorizedMicrophonePermission()
    {
        while (!IsAuthorizedMicrophonePermission)
            yield return Wait.Seconds(PermissionPause);
        recorder ??= new VoiceRecorder(voiceConnection!);
        // He may have said by now that he wants to be heard.
        recorder.Transmit(FindSpeaker(GetLocalUserID) is { IsSilent: false }, Platforms.Microphone);
    }

    /// <summary>Also follows the player's options: he may change meanwhile whether he is heard and hears others.</summary>
    private IEnumerator CheckHeadsetPluggedIn()
    {
        var wasAllowed = IsMicrophoneAllowed;
        while (true)
        {
            yield return Wait.Seconds(HeadsetPause);
            var isMuted = GetMute(GetLocalUserID, out var isOwn);
            // A microphone that is away isn't looked for again and again: each time the system tries to open one.
            if (isOwn && (!isMuted || IsMicrophoneAllowed != wasAllowed) && isMuted == IsMicrophoneWanted)
                MuteOwn(!isMuted);
            wasAllowed = IsMicrophoneAllowed;
            foreach (var speaker in speakers)
                if (speaker.Actor is { IsLocal: false })
                    ListenTo(speaker);
        }
    }

    private void ShowHeadsetAlert() => Dispatch(
        NotificationType.ShowAlert, ShowAlertNotificationParams.Notice(localeService, "ids_headset_title", "ids_headset_description"));
}
