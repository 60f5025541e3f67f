using System.Globalization;
using System.Text;
using Sixfold.Engine;

namespace Sixfold.Game.Services;

/// <summary>Writes events to the log and sends nothing anywhere.</summary>
public sealed class LocalAnalytics : IAnalyticsPlatform
{
    public void LogEvent(string name, params ReadOnlySpan<(string Name, object? Value)> properties)
    {
        var line = new StringBuilder("Analytics: ").Append(name);
        foreach (var (property, value) in properties)
            line.Append(CultureInfo.InvariantCulture, $" {property}={value}");
        Log.Info(line.ToString());
    }

    public void SetUserProperty(string name, int value) => Log.Info($"Analytics: the player's {name} is {value}");
}
