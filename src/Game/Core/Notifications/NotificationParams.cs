namespace Sixfold.Game.Core;

/// <summary>What a notification carries. Every handler gets the same object.</summary>
public class NotificationParams
{
    protected object? _data;

    public NotificationParams() { }

    public NotificationParams(object? data) => _data = data;

    public object? GetData => _data;
}
