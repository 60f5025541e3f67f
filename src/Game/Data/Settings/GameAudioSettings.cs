using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>The game's mixer with its channels, and how loud full volume is.</summary>
public sealed class GameAudioSettings : DataAsset, ISettings
{
    private const float Silence = -144;

    public AudioMixer? audioMixer;
    public AudioMixerGroup? battleChannel;
    public AudioMixerGroup? lobbyMusicChannel;
    public AudioMixerGroup? master;
    public AudioMixerGroup? musicChannel;
    public AudioMixerGroup? soundChannel;
    public AudioMixerGroup? uiChannel;

    public static GameAudioSettings Instance => DataSet.Load<GameAudioSettings>("Settings/GameAudioSettings");

    /// <summary>Decibels of music at full volume.</summary>
    [Authored] public float OffsetMusicDB { get; private set; } = -12;

    /// <summary>Decibels of sounds at full volume.</summary>
    [Authored] public float OffsetSoundDB { get; private set; } = -2;

    /// <param name="linear">0 to 1.</param>
    public static float LinearToDecibel(float linear, float offsetDB) =>
        linear > 0 ? 20 * MathF.Log10(linear) + offsetDB : offsetDB + Silence;
}
