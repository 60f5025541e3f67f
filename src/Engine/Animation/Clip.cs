namespace Sixfold.Engine;

/// <summary>An authored movement of any objects' fields, played by a <see cref="ClipPlayer"/>.</summary>
public sealed class Clip : DataAsset
{
    public bool loops;

    /// <summary>Seconds; 0 is as long as the longest track or the last mark.</summary>
    public float length;

    public List<ClipTrack> tracks = [];

    public List<AnimationMark> marks = [];

    public float Length => length > 0 ? length : Math.Max(
        tracks.Count > 0 ? tracks.Max(t => t.keys.Length) : 0,
        marks.Count > 0 ? marks.Max(m => m.time) : 0);
}
