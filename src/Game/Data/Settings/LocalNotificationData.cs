namespace Sixfold.Game.Data;

/// <summary>A reminder and how long after it was scheduled it comes.</summary>
public sealed class LocalNotificationData
{
    /// <summary>Locale id.</summary>
    public string title = "";

    /// <summary>Locale id.</summary>
    public string body = "";

    public int hourse;
    public int minutes;
    public int seconds;
}
