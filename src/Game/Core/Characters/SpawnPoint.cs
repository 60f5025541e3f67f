using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>A place where characters of one group come into the level.</summary>
public sealed class SpawnPoint : Component
{
    /// <summary>Half the width of a character and a step to spare.</summary>
    private const float Radius = 0.6f;

    /// <summary>Metres; a foe who is nearer is there before the newcomer has looked round.</summary>
    private const float Peace = 14;

    /// <summary>Metres; behind a corner this is enough, rather than to appear in plain view.</summary>
    private const float Shelter = 8;

    private const int LastTeam = 1;

    /// <summary>0 and 1 are the teams, higher ones zombie waves.</summary>
    public int Grouping;

    /// <summary>
    /// A place of the group where nobody stands: one that no foe sees or is near to, else one of the other team's, or else the one farthest
    /// from all foes. False when all are taken: ask again later.
    /// </summary>
    /// <param name="thing">Who comes; he is not in his own way. Null for somebody new.</param>
    /// <param name="grouping">See <see cref="Grouping"/>.</param>
    /// <param name="position">For his feet.</param>
    /// <param name="rotation">Which way he looks.</param>
    /// <param name="foes">Where those stand whom he shouldn't meet at once.</param>
    public static bool TryGetPlacement(SceneObject? thing, int grouping, out Vector3 position, out Quaternion rotation, params IReadOnlyList<Vector3> foes)
    {
        var points = World.Current.FindAll<SpawnPoint>();
        var free = points.FindAll(point => point.Grouping == grouping && !point.IsTaken(thing));
        var hidden = free.FindAll(point => point.DistanceTo(foes) > Shelter && point.IsHidden(foes));
        // Foes all over one team's side have left their own.
        if (hidden.Count == 0 && free.Count > 0 && grouping <= LastTeam)
            hidden = points.FindAll(point => point.Grouping == LastTeam - grouping && point.DistanceTo(foes) > Peace && point.IsHidden(foes) && !point.IsTaken(thing));
        var choices = hidden.FindAll(point => point.DistanceTo(foes) > Peace);
        if (choices.Count == 0 && (hidden.Count > 0 ? hidden : free).MaxBy(point => point.DistanceTo(foes)) is { } farthest)
            choices = [farthest];
        // At the start of a match all players come at once, each by his own client: their numbers keep them apart, and the room's name
        // makes another place the first in each match.
        var choice = thing is null ? Network.Client.LocalPlayer.ActorNumber + (Network.Client.CurrentRoom?.Name.Sum(static letter => letter) ?? 0) : URandom.gameplay.Range(0, choices.Count);
        var place = choices.Count > 0 ? choices[choice % choices.Count].Transform : null;
        (position, rotation) = (place?.Position ?? Vector3.Zero, place?.Rotation ?? Quaternion.Identity);
        return place is not null;
    }

    private float DistanceTo(IReadOnlyList<Vector3> foes) => foes.Select(foe => Vector3.Distance(foe, Transform.Position)).DefaultIfEmpty(float.PositiveInfinity).Min();

    private bool IsHidden(IReadOnlyList<Vector3> foes)
    {
        var eyes = new Vector3(0, 1.6f, 0);
        return foes.All(foe => Physics.LineCast(foe + eyes, Transform.Position + eyes, out _, World.Content.LayerMask("Map", "Props")));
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
