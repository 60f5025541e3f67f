using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>
/// The options of this device and the volumes. Setting one applies it; <see cref="SaveSettings"/> keeps it.
/// Only for whoever builds on the game, which itself uses <c>GameSettings</c>.
/// </summary>
public interface IGameOptionsService : IService
{
    /// <summary>0 for 30 frames per second, 1 for 60.</summary>
    int Framerate { get; set; }

    int GraphicsQuality { get; set; }

    /// <summary>0 to 1.</summary>
    float MusicVolume { get; set; }

    float Sensetivity { get; set; }

    /// <summary>0 to 1.</summary>
    float SoundVolume { get; set; }

    void SaveSettings();
}
