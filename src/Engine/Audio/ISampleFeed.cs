namespace Sixfold.Engine;

/// <summary>Sound that is made while it is heard, such as a voice from the network: mono, 16 bits.</summary>
public interface ISampleFeed
{
    /// <summary>Samples a second.</summary>
    int SampleRate { get; }

    /// <summary>
    /// Fills all of it with the next samples, silence where there are none. Asked for in time also while nobody hears it; mostly by
    /// a thread of the sound's own, so that it goes on while the game is busy.
    /// </summary>
    void Read(Span<short> into);
}
