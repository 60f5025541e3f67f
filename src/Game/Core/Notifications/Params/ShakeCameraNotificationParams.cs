namespace Sixfold.Game.Core;

/// <summary>Only for whoever builds on the game.</summary>
public sealed class ShakeCameraNotificationParams : NotificationParams
{
    /// <summary>Seconds.</summary>
    public float Duration { get; set; }
}
