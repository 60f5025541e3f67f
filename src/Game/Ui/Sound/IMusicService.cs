using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>
/// Plays music in layers that fade into each other. One is heard at a time: an added layer before the numbered ones, and of
/// those the highest. Times are seconds, volumes 0 to 1; an endless loop has an infinite loop time.
/// </summary>
public interface IMusicService : IService
{
    bool IsEnabled { get; set; }

    float Volume { get; set; }

    /// <summary>Plays over the music for a number of rounds.</summary>
    void AddLayer(AudioClip? clip, float volume, int loopCount, float fadeInTime, float fadeOutTime);

    /// <summary>Plays over the music for a time.</summary>
    void AddLayer(AudioClip? clip, float volume, float loopTime, float fadeInTime, float fadeOutTime);

    /// <summary>Replaces what a layer plays; the same clip goes on.</summary>
    void PlayMusic(int layer, AudioClip? clip, float volume, int loopCount, float fadeInTime, float fadeOutTime, float transitionTime);

    /// <inheritdoc cref="PlayMusic(int, AudioClip?, float, int, float, float, float)"/>
    void PlayMusic(int layer, AudioClip? clip, float volume, float loopTime, float fadeInTime, float fadeOutTime, float transitionTime);

    /// <summary>Does nothing: music ends by itself or by other music.</summary>
    void StopMusic(int layer);
}
