using System.Text.Json;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <inheritdoc cref="IGameOptionsService"/>
/// <remarks>Only for whoever builds on the game, which itself uses <c>GameSettings</c>.</remarks>
[InjectionAlias(typeof(IGameOptionsService))]
public sealed class GameOptionsService : Service, IGameOptionsService
{
    private const string Key = "LocalGameSettings";

    private static readonly JsonSerializerOptions Json = new() { IncludeFields = true };

    [Inject] private GameAudioSettings _audioSettings = null!;
    [Inject] private IPlayerPrefsService _playerPrefs = null!;

    public GameOptions GameOptionsObject { get; private set; } = new();

    public int Framerate
    {
        get => GameOptionsObject.Framerate;
        set
        {
            GameOptionsObject.Framerate = value;
            if (value is 0 or 1)
                World.Module<DisplayModule>().FrameRate = value == 1 ? 60 : 30;
        }
    }

    public int GraphicsQuality
    {
        get => GameOptionsObject.GraphicsQuality;
        set => World.Module<DisplayModule>().QualityLevel = GameOptionsObject.GraphicsQuality = value;
    }

    public float MusicVolume
    {
        get => GameOptionsObject.MusicVolume;
        set
        {
            GameOptionsObject.MusicVolume = value;
            _audioSettings.musicChannel?.Mixer?.SetVolume("VolumeOfMusic", GameAudioSettings.LinearToDecibel(value, _audioSettings.OffsetMusicDB));
        }
    }

    public float Sensetivity
    {
        get => GameOptionsObject.Sensitivity;
        set => GameOptionsObject.Sensitivity = value;
    }

    public float SoundVolume
    {
        get => GameOptionsObject.SoundVolume;
        set
        {
            GameOptionsObject.SoundVolume = value;
            _audioSettings.soundChannel?.Mixer?.SetVolume("VolumeOfSound", GameAudioSettings.LinearToDecibel(value, _audioSettings.OffsetSoundDB));
        }
    }

    public override void Run()
    {
        base.Run();
        LoadSettings();
        SoundVolume = GameOptionsObject.SoundVolume;
        MusicVolume = GameOptionsObject.MusicVolume;
        GraphicsQuality = GameOptionsObject.GraphicsQuality;
        Framerate = GameOptionsObject.Framerate;
    }

    public void SaveSettings()
    {
        _playerPrefs.SetString(Key, JsonSerializer.Serialize(GameOptionsObject, Json));
        _playerPrefs.Save();
    }

    // A text that can't be read is as good as none.
    private void LoadSettings()
    {
        try
        {
            GameOptionsObject = JsonSerializer.Deserialize<GameOptions>(_playerPrefs.GetString(Key, "null"), Json) ?? new GameOptions();
            if (_playerPrefs.HasKey(Key))
                return;
        }
        catch (JsonException error)
        {
            LogError("The options of this device start anew: {0}", error.Message);
            GameOptionsObject = new GameOptions();
        }

        SaveSettings();
    }
}
