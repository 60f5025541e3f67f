
namespace Sixfold.Online.Rooms;

/// <summary>
/// Names of rooms that a player asked for lately and that there weren't. Whoever knows a room's name may come in, so names aren't to be
/// found by trying; but asking again and again for a room that is gone is no guessing.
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

    /// <summary>Past the limit he is told of no further room.</summary>
    public bool MayAsk(string name) => names.Count < Most || names.Contains(name);
}
