namespace Sixfold.Game.Data;

/// <summary>
/// The options of this device, stored as JSON in this order.
/// Only for whoever builds on the game, which itself uses <c>GameSettings</c>.
/// </summary>
public sealed class GameOptions
{
    public bool AutoSharing = true;

    /// <summary>0 for 30 frames per second, 1 for 60.</summary>
    public int Framerate = 1;

    public int GraphicsQuality = 1;
    public bool KeepScreenOn = true;

    /// <summary>0 to 1.</summary>
    public float MusicVolume = 1;

    public bool Notifications = true;
    public float Sensitivity = 1.5f;

    /// <summary>0 to 1.</summary>
    public float SoundVolume = 1;
}
