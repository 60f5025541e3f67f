using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>Starts a sound. Keep it to change or stop that sound later.</summary>
public sealed class PlaySoundNotificationParams : NotificationParams
{
    public UISoundType SoundType { get; private init; }

    public object? ExtraData { get; private init; }

    public static PlaySoundNotificationParams Create(UISoundType soundType, object? extraData = null) =>
        new() { SoundType = soundType, ExtraData = extraData };

    public override string ToString() => $"[PlaySoundNotificationParams] {SoundType}";
}
