using Sixfold.Game.Data;

namespace Sixfold.Game.Match;

/// <summary>Recognises a participant who is reported dead more often than is possible.</summary>
public struct LifePace
{
    /// <summary>
    /// Seconds for which a bad line may hold news back and then deliver several at once. After that the server gives the line up.
    /// </summary>
    private const double LongestDelay = 5;

    private double nextDue;

    /// <param name="now">When the news passed the server: <see cref="Online.Rooms.RoomClient.CallTime"/>.</param>
    /// <returns>False when the participant can't have died again yet.</returns>
    public bool Take(double now)
    {
        if (now < nextDue - LongestDelay)
            return false;
        nextDue = Math.Max(nextDue, now) + GameSettings.Instance.RespawnTime;
        return true;
    }
}
