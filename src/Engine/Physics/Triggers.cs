/*
 * Keeps a list of triggers and, for each one in Step, compares the colliders found inside now with
 * those of the step before. The difference becomes enter, stay and leave calls to the objects on
 * both sides. The lists of who is inside live on the trigger itself; near is shared scratch room,
 * filled and emptied within Find, before any listener runs.
 */
using Jitter2.Collision;

namespace Sixfold.Engine;

/// <summary>Finds out each fixed step which colliders are inside which trigger, and tells the listeners.</summary>
internal sealed class Triggers(PhysicsModule physics)
{
    private readonly List<Collider> triggers = [];
    private readonly List<ColliderShape> near = [];

    public void Add(Collider trigger)
    {
        if (!triggers.Contains(trigger))
            triggers.Add(trigger);
    }

    public void Step()
    {
        // Listeners may add triggers and switch them off.
        for (var i = 0; i < triggers.Count; i++)
        {
            var trigger = triggers[i];
            var isGone = trigger.Core is null || !trigger.IsTrigger;
            // Stepping back keeps the next trigger, which moves into this place, from being
            // skipped.
            if (isGone)
                triggers.RemoveAt(i--);
            // A trigger that is gone gets one last step, so that whatever was inside is told of
            // leaving.
            if (isGone || !trigger.IsDestroyed)
                Step(trigger, isGone);
        }
    }

    private void Step(Collider trigger, bool isGone)
    {
        // The two lists swap roles each step, so no new ones are needed: last step's result
        // becomes before, and the emptied one is filled anew.
        var before = trigger.Inside ??= [];
        var inside = trigger.InsideBefore ??= [];
        (trigger.Inside, trigger.InsideBefore) = (inside, before);
        inside.Clear();
        // For one that is gone inside stays empty, which turns everything in before into a leave.
        if (!isGone)
            foreach (var shape in trigger.Shapes)
                Find(trigger, shape, inside);
        for (var i = 0; i < before.Count; i++)
            if (!inside.Contains(before[i]))
                Tell(trigger, before[i], static (listener, other) => listener.OnTriggerLeave(other));
        for (var i = 0; i < inside.Count; i++)
        {
            if (before.Contains(inside[i]))
                Tell(trigger, inside[i], static (listener, other) => listener.OnTriggerStay(other));
            else
                Tell(trigger, inside[i], static (listener, other) => listener.OnTriggerEnter(other));
        }
        before.Clear();
    }

    private void Find(Collider trigger, ColliderShape shape, List<Collider> inside)
    {
        // The boxes only narrow the choice; the exact overlap test comes last, as the dearest.
        var box = shape.WorldBoundingBox;
        physics.Casts.Collect(box.Min.ToSystem(), box.Max.ToSystem(), near);
        ref var place = ref shape.RigidBody.Data;
        foreach (var candidate in near)
        {
            var other = candidate.Collider;
            // A collider of several shapes counts once, and of each pair at least one must be
            // mobile.
            if (other.IsTrigger || other.IsDestroyed || !(other.IsMobile || trigger.IsMobile) || inside.Contains(other))
                continue;
            // Parts of one body do not trigger each other.
            if (trigger.Body is not null && trigger.Body == other.Body)
                continue;
            ref var otherPlace = ref candidate.RigidBody.Data;
            if (NarrowPhase.Overlap(shape, candidate, place.Orientation, otherPlace.Orientation, place.Position, otherPlace.Position))
                inside.Add(other);
        }
        near.Clear();
    }

    /// <summary>
    /// Both sides hear of the other: each collider's own object, and the one that carries it if
    /// that is another.
    /// </summary>
    private static void Tell(Collider trigger, Collider other, Action<ITriggerListener, Collider> change)
    {
        Tell(trigger.Owner, other, change);
        Tell(CarrierOf(trigger), other, change);
        Tell(other.Owner, trigger, change);
        Tell(CarrierOf(other), trigger, change);
    }

    /// <summary>The object of the body or character above; null when that is the collider's own.</summary>
    private static SceneObject? CarrierOf(Collider collider)
    {
        var carrier = collider.Body?.Owner ?? collider.Carrier?.Owner;
        return carrier == collider.Owner ? null : carrier;
    }

    private static void Tell(SceneObject? thing, Collider other, Action<ITriggerListener, Collider> change)
    {
        if (thing.Exists())
            thing.Tell(other, change);
    }
}
