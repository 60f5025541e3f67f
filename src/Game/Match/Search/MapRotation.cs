using Sixfold.Game.Core;

namespace Sixfold.Game.Match;

/// <summary>Draws maps by lot so that players see all of them: none comes twice until a single one is left.</summary>
internal sealed class MapRotation(params int[] maps)
{
    private readonly HashSet<int> used = [];

    public int Next() => Next(maps);

    /// <param name="chosen">What the player wants to see; never empty.</param>
    public int Next(IReadOnlyCollection<int> chosen)
    {
        ForgetWhenAllButOneAreUsed(chosen.Count);
        var fresh = chosen.Where(map => !used.Contains(map)).ToArray();
        var map = fresh[URandom.core.Range(0, fresh.Length)];
        used.Add(map);
        return map;
    }

    /// <summary>Somebody else chose this map.</summary>
    public void Play(int map)
    {
        ForgetWhenAllButOneAreUsed(maps.Length);
        used.Add(map);
    }

    private void ForgetWhenAllButOneAreUsed(int count)
    {
        if (used.Count >= count - 1)
            used.Clear();
    }
}
