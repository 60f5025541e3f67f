using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>A place where characters of one group come into the level.</summary>
public sealed class SpawnPoint : Component
{
    /// <summary>Half the width of a character and a step to spare.</summary>
    private const float Radius = 0.6f;

    /// <summary>Metres; a nearer enemy would be there before the newcomer has looked round.</summary>
    private const float Peace = 14;

    /// <summary>Metres that are enough when the enemy can't see the place: better than a more distant one in plain view.</summary>
    private const float Shelter = 8;

    private const int LastTeam = 1;

    /// <summary>0 and 1 are the teams. In a level against zombies 0 is the player, and each other one a wave.</summary>
    public int Grouping;

    /// <summary>
    /// Finds a free place of the group: one that no enemy sees or is near to, otherwise such a place of the other team or of another wave,
    /// otherwise the one farthest from all enemies. False when all are taken, or all that a wave could come from unseen: ask again later.
    /// </summary>
    /// <param name="thing">The character that comes back, which doesn't count as being in the way. Null for a new one.</param>
    /// <param name="grouping">See <see cref="Grouping"/>.</param>
    /// <param name="position">For the character's feet.</param>
    /// <param name="rotation">The way that the character looks.</param>
    /// <param name="foes">Where the enemies stand that the character shouldn't meet at once.</param>
    public static bool TryGetPlacement(SceneObject? thing, int grouping, out Vector3 position, out Quaternion rotation, params IReadOnlyList<Vector3> foes)
    {
        var points = World.Current.FindAll<SpawnPoint>();
        var free = points.FindAll(point => point.Grouping == grouping && !point.IsTaken(thing));
        var hidden = free.FindAll(point => point.IsSheltered(foes));
        // The first wave has the number of a team, but only in a level with others.
        var isWave = grouping > 0 && points.Exists(static point => point.Grouping > LastTeam);
        // Nobody misses a zombie that comes a moment later, when the one before has left the place.
        if (isWave && hidden.Count == 0 && points.Exists(point => point.Grouping == grouping && point.IsSheltered(foes)))
            free.Clear();
        // When enemies are all over a team's side, the other side is free of them.
        if (hidden.Count == 0 && free.Count > 0)
            hidden = points.FindAll(point => (isWave ? point.Grouping > 0 : point.Grouping == LastTeam - grouping) && point.DistanceTo(foes) > Peace && point.IsHidden(foes) && !point.IsTaken(thing));
        var choices = hidden.FindAll(point => point.DistanceTo(foes) > Peace);
        if (choices.Count == 0 && (hidden.Count > 0 ? hidden : free).MaxBy(point => point.DistanceTo(foes)) is { } farthest)
            choices = [farthest];
        // At the start of a match all players come at once, and each client chooses for its own. The actor numbers keep them apart, and the
        // room's name makes another place the first one in each match.
        var choice = thing is null ? Network.Client.LocalPlayer.ActorNumber + (Network.Client.CurrentRoom?.Name.Sum(static letter => letter) ?? 0) : URandom.gameplay.Range(0, choices.Count);
        var place = choices.Count > 0 ? choices[choice % choices.Count].Transform : null;
        (position, rotation) = (place?.Position ?? Vector3.Zero, place?.Rotation ?? Quaternion.Identity);
        return place is not null;
    }

    private float DistanceTo(IReadOnlyList<Vector3> foes) => foes.Select(foe => Vector3.Distance(foe, Transform.Position)).DefaultIfEmpty(float.PositiveInfinity).Min();

    private bool IsSheltered(IReadOnlyList<Vector3> foes) => DistanceTo(foes) > Shelter && IsHidden(foes);

    private bool IsHidden(IReadOnlyList<Vector3> foes)
    {
        var eyes = new Vector3(0, 1.6f, 0);
        return foes.All(foe => Bullet.TryStop(foe + eyes, Transform.Position + eyes, shooter: null, out _, World.Content.LayerMask("Map", "Props")));
    }

    private bool IsTaken(SceneObject? thing)
    {
        // Characters carry their colliders on many bones.
        var near = new Collider?[32];
        var feet = Transform.Position;
        var count = Physics.OverlapCapsule(
            feet + new Vector3(0, Radius, 0), feet + new Vector3(0, 1.8f - Radius, 0), Radius, near, World.Content.LayerMask("Player", "Character"));
        return Array.Exists(near[..count], other => thing is null || !other!.Transform.IsBelow(thing.Transform));
    }
}
