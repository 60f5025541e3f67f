using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Ui;

/// <inheritdoc cref="IMusicService"/>
[InjectionAlias(typeof(IMusicService))]
public sealed class MusicService : Service, IMusicService
{
    private const float FadeTime = 1;

    /// <summary>Seconds in which the tunes of a match's end die away.</summary>
    private const float TuneEnd = 3;

    private readonly List<MusicLayer?> _currentLayers = [];
    private readonly List<MusicLayer> _addedLayers = [];
    private readonly List<MusicLayer> _fadingLayers = [];

    [Inject] private GameAudioSettings _gameAudioSettings = null!;

    private bool isEnabled = true;
    private float volume = 1;
    private MusicLayer? heard;

    public bool IsEnabled
    {
        get => isEnabled;
        set
        {
            isEnabled = value;
            ApplyVolume();
        }
    }

    public float Volume
    {
        get => volume;
        set
        {
            volume = value;
            ApplyVolume();
        }
    }

    private float CurrentVolume => isEnabled ? volume : 0;

    public override void Run()
    {
        base.Run();
        Subscribe(NotificationType.SetUIMusicsEnabled, OnSetEnabled);
        Subscribe(NotificationType.ChangeUIMusicsVolume, OnChangeVolume);
        Subscribe(NotificationType.StartUIMusic, OnStartMusic);
    }

    public void AddLayer(AudioClip? clip, float volume, int loopCount, float fadeInTime, float fadeOutTime)
    {
        if (clip.Exists())
            _addedLayers.Add(Join(new MusicLayer(AddSource(), clip, volume, loopCount, fadeInTime, fadeOutTime)));
    }

    public void AddLayer(AudioClip? clip, float volume, float loopTime, float fadeInTime, float fadeOutTime)
    {
        if (clip.Exists())
            _addedLayers.Add(Join(new MusicLayer(AddSource(), clip, volume, loopTime, fadeInTime, fadeOutTime)));
    }

    public void PlayMusic(int layer, AudioClip? clip, float volume, int loopCount, float fadeInTime, float fadeOutTime, float transitionTime)
    {
        if (clip.Exists() && MakeRoom(layer, clip, transitionTime))
            _currentLayers[layer] = Join(new MusicLayer(AddSource(), clip, volume, loopCount, fadeInTime, fadeOutTime));
    }

    public void PlayMusic(int layer, AudioClip? clip, float volume, float loopTime, float fadeInTime, float fadeOutTime, float transitionTime)
    {
        if (clip.Exists() && MakeRoom(layer, clip, transitionTime))
            _currentLayers[layer] = Join(new MusicLayer(AddSource(), clip, volume, loopTime, fadeInTime, fadeOutTime));
    }

    public void StopMusic(int layer) { }

    protected override void OnFixedFrame()
    {
        var seconds = World.Clock.FixedDelta;
        heard = null;
        for (var i = 0; i < _addedLayers.Count; i++)
            if (!Step(_addedLayers[i], seconds))
                _addedLayers.RemoveAt(i--);
        for (var i = _currentLayers.Count - 1; i >= 0; i--)
            if (_currentLayers[i] is { } layer && !Step(layer, seconds))
                _currentLayers[i] = null;
        for (var i = 0; i < _fadingLayers.Count; i++)
        {
            if (_fadingLayers[i].UpdateLayer(seconds))
                continue;
            _fadingLayers[i].Destroy();
            _fadingLayers.RemoveAt(i--);
        }
    }

    /// <summary>The first layer that still runs is heard, all after it give way, until it fades out: without the next one there would be a hole.</summary>
    private bool Step(MusicLayer layer, float seconds)
    {
        if (!layer.UpdateLayer(seconds))
        {
            layer.Destroy();
            return false;
        }
        if (layer is { IsFadingOut: true, CurrentMixVolume: > 0 })
            return true;
        heard ??= layer;
        layer.CurrentMixVolume = heard == layer ? 1 : 0;
        return true;
    }

    private void OnStartMusic(NotificationType type, NotificationParams? sent)
    {
        if (sent is not PlayMusicNotificationParams play)
            return;
        var sounds = GameSoundsData.Instance;
        if (play.MusicType is UIMusicType.WinMusic or UIMusicType.LoseMusic)
        {
            var tune = play.MusicType == UIMusicType.WinMusic ? sounds.winMusic : sounds.loseMusic;
            // As loud as the lobby's music, which follows it.
            if (tune.Exists())
                _addedLayers.Add(Join(new MusicLayer(AddSource(isLobby: true), tune, 1, 1, FadeTime, TuneEnd)));
            return;
        }
        var clip = play.MusicType switch
        {
            UIMusicType.LobbyDefaultMusic => sounds.lobbyDefaultMusic,
            UIMusicType.LobbyMissionsMusic => sounds.lobbyMissionsMusic,
            UIMusicType.BattleTutorialMusic => sounds.battleMusic,
            _ => sounds.GetLevelMusic(play.MusicType, LevelOf(play.ExtraData)),
        };
        var isLobby = play.MusicType is UIMusicType.LobbyDefaultMusic or UIMusicType.LobbyMissionsMusic;
        if (clip.Exists() && MakeRoom(0, clip, play.TransitionTime))
            _currentLayers[0] = Join(new MusicLayer(AddSource(isLobby), clip, 1, float.PositiveInfinity, FadeTime, FadeTime));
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

    private static int LevelOf(object? extraData) => extraData is Enum or int ? Convert.ToInt32(extraData, CultureInfo.InvariantCulture) : -1;

    /// <summary>False when the layer plays this clip already.</summary>
    private bool MakeRoom(int layer, AudioClip clip, float transitionTime)
    {
        while (_currentLayers.Count <= layer)
            _currentLayers.Add(null);
        if (_currentLayers[layer] is not { } before)
            return true;
        if (before.IsClipAlreadyPlaying(clip))
            return false;
        before.Stop(transitionTime);
        _fadingLayers.Add(before);
        _currentLayers[layer] = null;
        return true;
    }

    private AudioSource AddSource(bool isLobby = false)
    {
        var source = Owner.Add<AudioSource>();
        source.Output = isLobby ? _gameAudioSettings.lobbyMusicChannel : _gameAudioSettings.musicChannel;
        source.Priority = 0;
        return source;
    }

    private MusicLayer Join(MusicLayer layer)
    {
        layer.CurrentVolume = CurrentVolume;
        return layer;
    }

    private void ApplyVolume()
    {
        foreach (var layer in _addedLayers.Concat(_currentLayers.OfType<MusicLayer>()).Concat(_fadingLayers))
            layer.CurrentVolume = CurrentVolume;
    }
}
