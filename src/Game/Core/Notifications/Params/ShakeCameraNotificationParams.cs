namespace Sixfold.Game.Core;

/// <summary>Only for whoever builds on the game, which itself uses <c>CameraController.Shake</c>.</summary>
public sealed class ShakeCameraNotificationParams : NotificationParams
{
    /// <summary>Seconds.</summary>
    public float Duration { get; set; }
}
