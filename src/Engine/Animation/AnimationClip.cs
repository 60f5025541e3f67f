using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Movement of a model's named parts. Kept as evenly spaced poses, so that reading one is a look-up.</summary>
public sealed class AnimationClip
{
    /// <summary>Poses in a second.</summary>
    internal const float Rate = 30;

    internal AnimationClip(string name, float length, AnimationTrack[] tracks) => (Name, Length, Tracks) = (name, length, tracks);

    public string Name { get; }

    /// <summary>Seconds.</summary>
    public float Length { get; }

    internal AnimationTrack[] Tracks { get; }
}
