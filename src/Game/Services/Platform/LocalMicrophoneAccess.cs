using Sixfold.Engine;

namespace Sixfold.Game.Services;

/// <summary>A desktop asks nobody: granted unless the player's settings say no. Any microphone is taken for a headset's.</summary>
public sealed class LocalMicrophoneAccess : IMicrophoneAccess
{
    private const string Key = "MicrophoneGranted";
    private const int ProbeRate = 48000;

    private volatile bool isFound;

    public bool IsGranted => World.Current.Preferences.GetInt(Key, 1) == 1;

    /// <remarks>The system also lists microphones that aren't there, so only opening one tells.</remarks>
    public bool HasHeadset
    {
        get
        {
            if (!isFound)
                Open(ProbeRate)?.Dispose();
            return isFound;
        }
    }

    public void Grant() => World.Current.Preferences.SetInt(Key, 1);

    public IMicrophone? Open(int sampleRate)
    {
        var microphone = Microphone.Open(sampleRate);
        isFound = microphone is not null;
        return microphone;
    }
}
