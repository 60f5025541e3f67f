namespace Sixfold.Online.Voice;

/// <summary>How voice is cut into packets.</summary>
internal static class VoiceFormat
{
    /// <summary>Samples in one packet: 20 milliseconds.</summary>
    public const int FrameSize = VoiceClient.SampleRate / 50;

    /// <summary>Packets that a listener gathers before the first is heard.</summary>
    public const int Lead = 3;

    public const int MaxPacketSize = 400;

    /// <summary>Bits a second while someone speaks.</summary>
    public const int BitRate = 24_000;

    /// <summary>Milliseconds after the last packet for which someone still counts as speaking.</summary>
    public const long SpeakingTime = 200;
}
