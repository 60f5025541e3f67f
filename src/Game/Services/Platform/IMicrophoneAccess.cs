using Sixfold.Engine;

namespace Sixfold.Game.Services;

/// <summary>The player's microphone, and whether the game may use it.</summary>
public interface IMicrophoneAccess
{
    bool IsGranted { get; }

    /// <summary>Without a headset the others would hear themselves.</summary>
    bool HasHeadset { get; }

    void Grant();

    /// <summary>Starts recording. Can take a while, so any thread may call it.</summary>
    /// <param name="sampleRate">Samples a second.</param>
    /// <returns>Null when there is no microphone or another program has it.</returns>
    IMicrophone? Open(int sampleRate);
}
