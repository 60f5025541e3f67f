using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

public sealed class PlayMusicNotificationParams : NotificationParams
{
    public UIMusicType MusicType { get; private init; }

    /// <summary>Seconds.</summary>
    public float TransitionTime { get; private init; }

    public object? ExtraData { get; private init; }

    public static PlayMusicNotificationParams Create(UIMusicType musicType, float transitionTime = 0, object? extraData = null) =>
        new() { MusicType = musicType, TransitionTime = transitionTime, ExtraData = extraData };

    public override string ToString() => $"[PlayMusicNotificationParams] {MusicType}";
}
