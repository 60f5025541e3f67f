using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>Plays the sounds of the interface. Most callers reach it over the notification bus.</summary>
public interface ISoundService : IService
{
    /// <summary>False silences all sounds and ignores new ones; those that play run out unheard.</summary>
    bool IsEnabled { get; set; }

    /// <summary>For sounds that start from now on, 0 to 1.</summary>
    float Volume { get; set; }

    void FreeSource(AudioSource source);

    /// <returns>Null when there is no clip.</returns>
    AudioSource? PlaySound(AudioClip? clip, bool loop, float minPitch, float maxPitch);

    void StopSound(AudioSource source);
}
