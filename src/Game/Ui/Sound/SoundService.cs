using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Ui;

/// <inheritdoc cref="ISoundService"/>
[InjectionAlias(typeof(ISoundService))]
public sealed class SoundService : Service, ISoundService
{
    private readonly List<AudioSource> _busySources = [];
    private readonly List<AudioSource> _freeSources = [];
    private readonly Dictionary<PlaySoundNotificationParams, AudioSource> _sourceByParams = [];
    private readonly Dictionary<AudioSource, PlaySoundNotificationParams> _paramsBySource = [];
    private readonly Dictionary<AudioSource, AcceleratableSound> _acceleratableSounds = [];
    private readonly Dictionary<AudioSource, Routine> ends = [];

    /// <summary>Who sounds each clip that was asked for in the frame <see cref="begunIn"/>.</summary>
    private readonly Dictionary<AudioClip, AudioSource> begun = [];

    [Inject] private GameAudioSettings _gameAudioSettings = null!;

    private long begunIn;
    private bool isEnabled = true;

    public bool IsEnabled
    {
        get => isEnabled;
        set
        {
            if (isEnabled == value)
                return;
            isEnabled = value;
            // Also what plays on by itself, as the air of a place.
            GameAudioSettings.Instance.soundChannel?.IsMuted = !value;
            if (value)
                Listen();
            else
                StopListening();
        }
    }

    public float Volume { get; set; } = 1;

    public override void Run()
    {
        base.Run();
        _freeSources.Add(Owner.Add<AudioSource>());
        _freeSources.Add(Owner.Add<AudioSource>());
        Subscribe(NotificationType.SetUISoundsEnabled, OnSetEnabled);
        Subscribe(NotificationType.ChangeUISoundsVolume, OnChangeVolume);
        if (isEnabled)
            Listen();
        StartRoutine(WaitForUserDatabase());
    }

    public AudioSource? PlaySound(AudioClip? clip, bool loop, float minPitch, float maxPitch)
    {
        if (!clip.Exists())
            return null;
        if (_freeSources.Count == 0)
            _freeSources.Add(Owner.Add<AudioSource>());
        var source = _freeSources[0];
        _freeSources.RemoveAt(0);
        _busySources.Add(source);
        source.Enabled = true;
        source.Loop = loop;
        source.Volume = Volume;
        source.Clip = clip;
        source.Output = _gameAudioSettings.uiChannel;
        source.Pitch = URandom.audio.Range(minPitch, maxPitch);
        source.Mute = !loop && IsBegun(clip, source);
        source.Play();
        if (!loop)
            ends[source] = StartRoutine(StopAtEnd(source, clip.Length));
        return source;
    }

    public void StopSound(AudioSource source)
    {
        source.Stop();
        source.Clip = null;
        source.Enabled = false;
        FreeSource(source);
    }

    public void FreeSource(AudioSource source)
    {
        if (!_busySources.Remove(source))
            return;
        _freeSources.Add(source);
        // The timer of a sound stopped early would cut the next one on this source.
        if (ends.Remove(source, out var end))
            end.Stop();
        if (_paramsBySource.Remove(source, out var record) && _sourceByParams.GetValueOrDefault(record) == source)
            _sourceByParams.Remove(record);
        _acceleratableSounds.Remove(source);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        UserTable.onPlayerCurrencyChanged -= OnCurrencyChanged;
        UserTable.onNotEnoughSoftCurrency -= OnNotEnoughSoftCurrency;
        UserTable.onNotEnoughHardCurrency -= OnNotEnoughHardCurrency;
        UserTable.onNotEnoughKeysCurrency -= OnNotEnoughKeysCurrency;
    }

    /// <summary>
    /// Whether this frame lets the clip be heard already. What several things ask for at once is one sound: as many together would be as
    /// many times as loud.
    /// </summary>
    private bool IsBegun(AudioClip clip, AudioSource next)
    {
        if (begunIn != World.Clock.FrameCount)
            begun.Clear();
        begunIn = World.Clock.FrameCount;
        if (begun.TryGetValue(clip, out var first) && first.IsPlaying && first.Clip == clip)
            return true;
        begun[clip] = next;
        return false;
    }

    private void Listen()
    {
        Subscribe(NotificationType.PlayUISound, OnPlay);
        Subscribe(NotificationType.UpdateUISound, OnUpdate);
        Subscribe(NotificationType.StopUISound, OnStop);
    }

    private void StopListening()
    {
        Unsubscribe(NotificationType.PlayUISound, OnPlay);
        Unsubscribe(NotificationType.UpdateUISound, OnUpdate);
        Unsubscribe(NotificationType.StopUISound, OnStop);
    }

    private void OnPlay(NotificationType type, NotificationParams? sent)
    {
        if (sent is not PlaySoundNotificationParams play)
            return;
        var sounds = GameSoundsData.Instance;
        var acceleratable = play.SoundType switch
        {
            UISoundType.GameLoading => sounds.gameLoadingSound,
            UISoundType.RaitingProgress => sounds.raitingProgress,
            _ => null,
        };
        // A loop that accelerates stands still until it is told its first speed.
        var pitch = acceleratable is null ? 1 : 0;
        if (PlaySound(sounds.GetClip(play.SoundType, play.ExtraData), acceleratable is not null, pitch, pitch) is not { } source)
            return;
        _sourceByParams[play] = source;
        _paramsBySource[source] = play;
        if (acceleratable is not null)
            _acceleratableSounds[source] = acceleratable;
    }

    private void OnUpdate(NotificationType type, NotificationParams? sent)
    {
        if (sent is not UpdateSoundNotificationParams update || !_sourceByParams.TryGetValue(update.PlayNotificationParams, out var source))
            return;
        if (update.UpdateSpeed)
            source.Pitch = update.Speed * (_acceleratableSounds.TryGetValue(source, out var sound) ? sound.accelerationSpeed : 1);
        if (update.UpdateVolume)
            source.Volume = update.Volume;
    }

    private void OnStop(NotificationType type, NotificationParams? sent)
    {
        if (sent is UpdateSoundNotificationParams stop && _sourceByParams.TryGetValue(stop.PlayNotificationParams, out var source))
            StopSound(source);
    }

    private void OnSetEnabled(NotificationType type, NotificationParams? sent)
    {
        if (sent.TryGetFlag(out var value))
            IsEnabled = value;
    }

    private void OnChangeVolume(NotificationType type, NotificationParams? sent)
    {
        if (sent.TryGetNumber(out var value))
            Volume = value;
    }

    /// <summary>A little longer than the clip, so that none is cut.</summary>
    private IEnumerator StopAtEnd(AudioSource source, float length)
    {
        yield return Wait.Seconds(length * 1.1f);
        StopSound(source);
    }

    private IEnumerator WaitForUserDatabase()
    {
        while (!UserDBManager.WasInited)
            yield return null;
        UserTable.onPlayerCurrencyChanged += OnCurrencyChanged;
        UserTable.onNotEnoughSoftCurrency += OnNotEnoughSoftCurrency;
        UserTable.onNotEnoughHardCurrency += OnNotEnoughHardCurrency;
        UserTable.onNotEnoughKeysCurrency += OnNotEnoughKeysCurrency;
    }

    private void OnCurrencyChanged(MoneyType type, int added, int result)
    {
        UISoundType? sound = (type, added) switch
        {
            (MoneyType.SoftCurrency, > 0) => UISoundType.SoftCurrencyAdded,
            (MoneyType.HardCurrency, > 0) => UISoundType.HardCurrencyAdded,
            (MoneyType.KeysCurrency, > 0) => UISoundType.KeysCurrencyAdded,
            (MoneyType.SoftCurrency, < 0) => UISoundType.SoftCurrencyRemoved,
            (MoneyType.HardCurrency, < 0) => UISoundType.HardCurrencyRemoved,
            (MoneyType.KeysCurrency, < 0) => UISoundType.KeysCurrencyRemoved,
            _ => null,
        };
        if (sound is { } known)
            known.Play();
    }

    private void OnNotEnoughSoftCurrency() => UISoundType.NotEnoughSoftCurrency.Play();

    private void OnNotEnoughHardCurrency() => UISoundType.NotEnoughHardCurrency.Play();

    private void OnNotEnoughKeysCurrency() => UISoundType.NotEnoughKeysCurrency.Play();
}
