using Sixfold.Game.Core;

namespace Sixfold.Game.Match;

/// <summary>Draws maps by lot so that players see all of them: none comes twice until a single one is left, and none twice in a row.</summary>
internal sealed class MapRotation(params int[] maps)
{
    private readonly HashSet<int> used = [];
    private int? last;

    public IReadOnlyCollection<int> All => maps;

    public int Next() => Next(maps);

    /// <param name="chosen">What the player wants to see; never empty.</param>
    public int Next(IReadOnlyCollection<int> chosen)
    {
        ForgetWhenAllButOneAreUsed(chosen.Count);
        var fresh = chosen.Where(map => !used.Contains(map)).ToArray();
        if (fresh.Length > 1)
            fresh = Array.FindAll(fresh, map => map != last);
        var next = fresh[URandom.core.Range(0, fresh.Length)];
        used.Add(next);
        last = next;
        return next;
    }

    /// <summary>Another player opened the room, with this map: counts it as played.</summary>
    public void Play(int map)
    {
        ForgetWhenAllButOneAreUsed(maps.Length);
        used.Add(map);
        last = map;
    }

    private void ForgetWhenAllButOneAreUsed(int count)
    {
        if (used.Count >= count - 1)
            used.Clear();
    }
}
