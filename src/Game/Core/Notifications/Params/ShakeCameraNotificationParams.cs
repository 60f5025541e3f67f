namespace Sixfold.Game.Core;

public sealed class ShakeCameraNotificationParams : NotificationParams
{
    /// <summary>Seconds.</summary>
    public float Duration { get; set; }
}
