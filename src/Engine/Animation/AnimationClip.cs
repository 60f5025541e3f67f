namespace Sixfold.Engine;

/// <summary>Movement of a model's named parts. Kept as evenly spaced poses, so that reading one is a look-up.</summary>
public sealed class AnimationClip
{
    /// <summary>Poses in a second, or nearly: the last one is the clip's end, or a walk would stumble wherever it begins again.</summary>
    internal const float Rate = 30;

    internal AnimationClip(string name, float length, AnimationTrack[] tracks, ClipMark[] marks) =>
        (Name, Length, Tracks, Marks) = (name, length, tracks, marks);

    public string Name { get; }

    /// <summary>Seconds.</summary>
    public float Length { get; }

    /// <summary>Its moments, earliest first: when a foot steps, a hand lets go.</summary>
    public IReadOnlyList<ClipMark> Marks { get; }

    internal AnimationTrack[] Tracks { get; }
}
