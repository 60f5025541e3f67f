namespace Sixfold.Game.Services;

/// <summary>Whether the player lets himself be heard.</summary>
public interface IMicrophoneAccess
{
    bool IsGranted { get; }

    /// <summary>Without a headset the others would hear themselves.</summary>
    bool HasHeadset { get; }

    void Grant();
}
