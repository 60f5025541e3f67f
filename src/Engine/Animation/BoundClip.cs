namespace Sixfold.Engine;

/// <summary>A clip with its tracks in the order of a controller's parts; null where it says nothing.</summary>
internal sealed record BoundClip(AnimationClip Clip, AnimationTrack?[] Tracks);
