using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>A place where characters of one group come into the level.</summary>
public sealed class SpawnPoint : Component
{
    /// <summary>Half the width of a character and a step to spare.</summary>
    private const float Radius = 0.6f;

    /// <summary>0 and 1 are the teams, higher ones zombie waves.</summary>
    public int Grouping;

    /// <summary>A place of the group where nobody stands. False when all are taken: ask again later.</summary>
    /// <param name="thing">Who comes; he is not in his own way. Null for somebody new.</param>
    /// <param name="grouping">See <see cref="Grouping"/>.</param>
    /// <param name="position">For his feet.</param>
    /// <param name="rotation">Which way he looks.</param>
    public static bool TryGetPlacement(SceneObject? thing, int grouping, out Vector3 position, out Quaternion rotation)
    {
        var free = World.Current.FindAll<SpawnPoint>().FindAll(point => point.Grouping == grouping && !point.IsTaken(thing));
        // At the start of a match all players come at once, each by his own client: their numbers keep them apart.
        var choice = thing is null ? Network.Client.LocalPlayer.ActorNumber : URandom.gameplay.Range(0, free.Count);
        var place = free.Count > 0 ? free[choice % free.Count].Transform : null;
        (position, rotation) = (place?.Position ?? Vector3.Zero, place?.Rotation ?? Quaternion.Identity);
        return place is not null;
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
