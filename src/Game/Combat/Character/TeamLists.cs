using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Match;

namespace Sixfold.Game.Combat;

/// <summary>The characters of a player's team mates and enemies.</summary>
internal sealed class TeamLists(LocalPlayer player)
{
    /// <summary>Seconds that a participant's character may appear after the record.</summary>
    private const float Patience = 10;

    private readonly Dictionary<int, Routine> waiting = [];

    public List<TeamPlayerInfo> Enemies { get; } = [];

    public List<TeamPlayerInfo> Mates { get; } = [];

    /// <summary>Puts a participant on the right side. The character may still be on its way.</summary>
    public void Sort(PlayerGameInfo info)
    {
        if (waiting.Remove(info.id, out var old))
            old.Stop();
        var search = App.Instance.StartRoutine(Find(info));
        if (search.IsRunning)
            waiting[info.id] = search;
    }

    public void Remove(int id)
    {
        if (waiting.Remove(id, out var search))
            search.Stop();
        Enemies.RemoveAll(enemy => enemy.id == id);
        Mates.RemoveAll(mate => mate.id == id);
    }

    public void Clear()
    {
        foreach (var search in waiting.Values)
            search.Stop();
        waiting.Clear();
        Enemies.Clear();
        Mates.Clear();
    }

    private IEnumerator Find(PlayerGameInfo info)
    {
        while (player.playerGameInfo is null)
            yield return null;
        var own = player.playerGameInfo;
        var isMate = info.team == own.team;
        (isMate ? Enemies : Mates).RemoveAll(other => other.id == info.id);
        if (info.id == own.id)
            yield break;
        for (var left = Patience; left > 0; left -= Time.Delta)
        {
            if (info.GetPhotonView()?.Get<CharacterHealth>() is { } health)
            {
                Add(isMate ? Mates : Enemies, info.id, health);
                yield break;
            }
            yield return null;
        }
    }

    private static void Add(List<TeamPlayerInfo> side, int id, CharacterHealth health)
    {
        // A player who came back has another character than before. One who has just joined has a character that isn't alive yet.
        side.RemoveAll(other => !other.player.Exists() || !other.player.IsSceneObjectActive || (other.id == id && other.player != health));
        if (!LocalPlayer.TeamContainsPlayerId(side, id))
            side.Add(new TeamPlayerInfo(id, health));
    }
}
