namespace Sixfold.Engine;

/// <summary>An authored movement of any objects' fields, played by a <see cref="ClipPlayer"/>.</summary>
public sealed class Clip : DataAsset
{
    public bool loops;

    /// <summary>Seconds; 0 is as long as the longest track or the last mark.</summary>
    public float length;

    public List<ClipTrack> tracks = [];

    public List<AnimationMark> marks = [];

    public float Length
    {
        get
        {
            // Asked every frame, so without enumerators.
            var longest = length;
            for (var i = 0; i < tracks.Count && length <= 0; i++)
                longest = Math.Max(longest, tracks[i].keys.Length);
            for (var i = 0; i < marks.Count && length <= 0; i++)
                longest = Math.Max(longest, marks[i].time);
            return Math.Max(longest, 0);
        }
    }
}
