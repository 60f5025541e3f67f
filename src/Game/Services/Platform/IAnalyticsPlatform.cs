namespace Sixfold.Game.Services;

/// <summary>Collects what happens in the game.</summary>
public interface IAnalyticsPlatform
{
    /// <summary>Once, before all else. From then on it also notes by itself when the game is begun and left.</summary>
    /// <param name="key">Of the publisher's account; empty without one.</param>
    void Initialize(string key);

    /// <param name="name">Of the event.</param>
    /// <param name="properties">Numbers, truth values and texts, in a fixed order.</param>
    void LogEvent(string name, params ReadOnlySpan<(string Name, object? Value)> properties);

    /// <summary>Says something about the player from now on.</summary>
    void SetUserProperty(string name, int value);
}
