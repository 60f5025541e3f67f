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

    /// <summary>Seconds until a missing microphone is looked for again.</summary>
    private const float SearchPause = 5;

    private readonly List<Speaker> speakers = [];

    /// <summary>
    /// Players whom the local player has silenced, or wants to hear against the general option. It holds in the next room, too.
    /// </summary>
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

    /// <summary>The room to join, or the one joined last.</summary>
    private string RoomName { get; set; } = "";

    /// <summary>The player is in the room, on his way there, or was cut off.</summary>
    private bool IsWanted { get; set; }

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
        IsWanted = true;
        voiceConnection ??= new VoiceClient(this) { CallbackFailed = static error => Engine.Log.Exception(error, "a voice room's news") };
        voiceConnection.Connect(PlayerBackend.Address, new Credentials(id, token), applicationSettings.appVersionPUN, RoomName);
        // Set before the room is joined, so that the others know it from the first moment.
        voiceConnection.SetProperty(Speaker.MuteProperty, !IsMicrophoneWanted);
    }

    public void Follow(string roomName, string newName)
    {
        if (IsWanted && RoomName == roomName)
            ConnectNow(newName);
    }

    public void Disconnect()
    {
        IsWanted = false;
        voiceConnection?.Disconnect();
        LeaveRoom();
    }

    public Speaker? FindSpeaker(string? userId)
    {
        // No lambda: every row that shows a voice asks in each frame.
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

    protected override void OnFrame()
    {
        voiceConnection?.Poll();
        if (voiceConnection is { IsTransmitting: true })
            voiceConnection.Playing = World.Module<AudioModule>().Loudness;
    }

    protected override void OnDestroy()
    {
        recorder?.Dispose();
        voiceConnection?.Dispose();
        base.OnDestroy();
    }

    /// <summary>
    /// Turns the microphone off or on without changing the player's option, which holds again once a missing microphone is back.
    /// </summary>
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
        // The player may have turned the microphone on while the room was being joined.
        recorder.Transmit(FindSpeaker(GetLocalUserID) is { IsSilent: false }, Platforms.Microphone);
    }

    /// <summary>Follows the microphone and the player's options, which may change while the player talks.</summary>
    private IEnumerator CheckHeadsetPluggedIn()
    {
        // To find out, the system tries to open a missing microphone, which can take long.
        Task<bool>? search = null;
        var nextSearch = 0.0;
        while (true)
        {
            yield return Wait.Seconds(HeadsetPause);
            foreach (var speaker in speakers)
                if (speaker.Actor is { IsLocal: false })
                    ListenTo(speaker);

            var isMuted = GetMute(GetLocalUserID, out var isOwn);
            if (!isOwn)
                continue;
            if (!IsMicrophoneAllowed)
            {
                (search, nextSearch) = (null, 0);
                if (!isMuted)
                    MuteOwn(true);
                continue;
            }
            if (search is null && (!isMuted || Time.Now >= nextSearch))
            {
                var microphone = Platforms.Microphone;
                search = Task.Run(() => microphone.HasHeadset);
            }
            if (search is not { IsCompleted: true })
                continue;
            if (isMuted == search is { IsCompletedSuccessfully: true, Result: true })
                MuteOwn(!isMuted);
            (search, nextSearch) = (null, Time.Now + SearchPause);
        }
    }

    private void ShowHeadsetAlert() => Dispatch(
        NotificationType.ShowAlert, ShowAlertNotificationParams.Notice(localeService, "ids_headset_title", "ids_headset_description"));
}
