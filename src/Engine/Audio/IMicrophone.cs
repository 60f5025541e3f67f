namespace Sixfold.Engine;

/// <summary>Something that hears: mono, 16 bits.</summary>
public interface IMicrophone : IDisposable
{
    /// <summary>False once it was unplugged or closed; open another then.</summary>
    bool IsRecording { get; }

    /// <summary>What was recorded since the last call, as much as fits; returns how many samples.</summary>
    int Read(Span<short> into);
}
