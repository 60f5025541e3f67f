using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>How one kind of reminder looks.</summary>
public sealed class LocalNotificationInfo
{
    public LocalNotificationType type;

    /// <summary>Locale id.</summary>
    public string title = "";

    /// <summary>Locale id.</summary>
    public string message = "";

    public Color color;
}
