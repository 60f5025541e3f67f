using Sixfold.Engine;

namespace Sixfold.Game.Services;

/// <summary>A desktop asks nobody: granted unless the player's settings say no, and a headset is taken for given.</summary>
public sealed class LocalMicrophoneAccess : IMicrophoneAccess
{
    private const string Key = "MicrophoneGranted";

    public bool IsGranted => World.Current.Preferences.GetInt(Key, 1) == 1;

    public bool HasHeadset => true;

    public void Grant() => World.Current.Preferences.SetInt(Key, 1);

    public IMicrophone? Open(int sampleRate) => Microphone.Open(sampleRate);
}
