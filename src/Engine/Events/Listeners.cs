namespace Sixfold.Engine;

/// <summary>Listener lists are replaced on change, so one may come or go while an event is under way.</summary>
internal static class Listeners
{
    public static T[] Without<T>(T[] listeners, T gone) where T : Delegate
    {
        var at = Array.IndexOf(listeners, gone);
        return at < 0 ? listeners : [.. listeners[..at], .. listeners[(at + 1)..]];
    }
}
