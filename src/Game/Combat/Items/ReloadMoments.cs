namespace Sixfold.Game.Combat;

/// <summary>When things happen in a reload, as shares of its time. The hands' clips are made to them.</summary>
internal static class ReloadMoments
{
    public const float ShutterOn = 0.09f;

    /// <summary>The hand closes around the magazine.</summary>
    public const float GrabClip = 0.165f;

    public const float DetachClip = 0.19f;
    public const float AttachClip = 0.62f;

    /// <summary>The hand begins to pull the bolt, and lets it go at <see cref="ShutterOff"/>.</summary>
    public const float PullBolt = 0.76f;

    public const float ShutterOff = 0.84f;
}
