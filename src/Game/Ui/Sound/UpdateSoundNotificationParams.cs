using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>Changes or stops the sound that <see cref="PlayNotificationParams"/> started.</summary>
public sealed class UpdateSoundNotificationParams : NotificationParams
{
    private UpdateSoundNotificationParams(PlaySoundNotificationParams playNotificationParams) => PlayNotificationParams = playNotificationParams;

    public PlaySoundNotificationParams PlayNotificationParams { get; }

    public float Speed { get; private init; }

    public bool UpdateSpeed { get; private init; }

    public float Volume { get; private init; }

    public bool UpdateVolume { get; private init; }

    /// <summary>Only names the sound.</summary>
    public static UpdateSoundNotificationParams Create(PlaySoundNotificationParams playNotificationParams) => new(playNotificationParams);

    public static UpdateSoundNotificationParams Create(PlaySoundNotificationParams playNotificationParams, float volume, float speed) =>
        new(playNotificationParams) { Volume = volume, UpdateVolume = true, Speed = speed, UpdateSpeed = true };

    public static UpdateSoundNotificationParams CreateSpeedNotification(PlaySoundNotificationParams playNotificationParams, float speed) =>
        new(playNotificationParams) { Speed = speed, UpdateSpeed = true };

    public static UpdateSoundNotificationParams CreateVolumeNotification(PlaySoundNotificationParams playNotificationParams, float volume) =>
        new(playNotificationParams) { Volume = volume, UpdateVolume = true };

    public override string ToString() =>
        FormattableString.Invariant($"[UpdateSoundNotificationParams] Speed: {Speed}, Volume: {Volume} >> {PlayNotificationParams}");
}
