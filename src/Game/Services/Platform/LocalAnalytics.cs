using System.Globalization;
using System.Text;
using Sixfold.Engine;

namespace Sixfold.Game.Services;

/// <summary>Writes events to the player's own log and sends nothing anywhere. The log's first and last lines tell when the game was begun and left.</summary>
public sealed class LocalAnalytics : IAnalyticsPlatform
{
    /// <summary>Left out: with it anybody could claim the purchase, and players show their logs to others.</summary>
    private const string Secret = "receipt";

    public void Initialize(string key) => Log.Info("Analytics: what happens is noted here and nowhere else.");

    public void LogEvent(string name, params ReadOnlySpan<(string Name, object? Value)> properties)
    {
        var line = new StringBuilder("Analytics: ").Append(name);
        foreach (var (property, value) in properties)
            line.Append(CultureInfo.InvariantCulture, $" {property}={(property == Secret ? "(kept)" : value)}");
        Log.Info(line.ToString());
    }

    public void SetUserProperty(string name, int value) => Log.Info($"Analytics: the player's {name} is {value}");
}
