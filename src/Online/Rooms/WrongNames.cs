namespace Sixfold.Online.Rooms;

/// <summary>
/// Names of rooms that a player asked for lately and that didn't exist. A room's name lets a player in, so the server limits how many names
/// one may guess. Asking again for a room that has gone counts only once.
/// </summary>
internal sealed class WrongNames
{
    private const int Most = 20;

    private static readonly TimeSpan Memory = TimeSpan.FromMinutes(1);

    private readonly HashSet<string> names = [];
    private readonly long start = OnlineClock.Timestamp;

    public bool IsForgotten => OnlineClock.GetElapsedTime(start) > Memory;

    public void Add(string name)
    {
        if (names.Count < Most)
            names.Add(name);
    }

    /// <summary>False once the player has guessed too often, except for names asked for before.</summary>
    public bool MayAsk(string name) => names.Count < Most || names.Contains(name);
}
