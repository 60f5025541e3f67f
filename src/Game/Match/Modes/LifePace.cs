using Sixfold.Game.Data;

namespace Sixfold.Game.Match;

/// <summary>Tells who dies or returns more often than anybody can.</summary>
public struct LifePace
{
    /// <summary>Seconds for which a bad line may hold news back, and then bring several together. After them the server gives it up.</summary>
    private const double LongestDelay = 5;

    private double nextDue;

    /// <param name="now">When the news passed the server: <see cref="Online.Rooms.RoomClient.CallTime"/>.</param>
    /// <returns>False when it can't be yet.</returns>
    public bool Take(double now)
    {
        if (now < nextDue - LongestDelay)
            return false;
        nextDue = Math.Max(nextDue, now) + GameSettings.Instance.RespawnTime;
        return true;
    }
}
