namespace Sixfold.Game.Services;

/// <summary>Collects what happens in the game.</summary>
public interface IAnalyticsPlatform
{
    /// <param name="name">Of the event.</param>
    /// <param name="properties">Numbers, truth values and texts, in a fixed order.</param>
    void LogEvent(string name, params ReadOnlySpan<(string Name, object? Value)> properties);

    /// <summary>Says something about the player from now on.</summary>
    void SetUserProperty(string name, int value);
}
