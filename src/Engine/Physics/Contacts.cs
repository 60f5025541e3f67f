/*
 * Gathers the touches that begin while the simulation steps and tells them to listeners
 * afterwards. PhysicsModule hooks Note to the BeginCollide event of each body it adds, so
 * NoteTouch runs inside the step and only fills the touches list. Once the step is over, Tell
 * reports each touch to both sides and empties the list.
 */
using System.Numerics;
using Jitter2.Dynamics;

namespace Sixfold.Engine;

/// <summary>Notes new touches during a step and tells them after it, when everything may be changed again.</summary>
internal sealed class Contacts
{
    private readonly List<Touch> touches = [];

    public Contacts() => Note = NoteTouch;

    /// <summary>Hears of the touches of one body.</summary>
    public Action<Arbiter> Note { get; }

    public void Tell()
    {
        // Counting by index lets the list grow while a listener runs; a foreach would throw.
        for (var i = 0; i < touches.Count; i++)
        {
            var touch = touches[i];
            Tell(touch.First, touch.Second, touch.Point, touch.Normal);
            Tell(touch.Second, touch.First, touch.Point, -touch.Normal);
        }
        touches.Clear();
    }

    private void NoteTouch(Arbiter arbiter)
    {
        ref var data = ref arbiter.Handle.Data;
        var (first, second) = (SideOf(arbiter.Body1, data.Key), SideOf(arbiter.Body2, data.Key));
        // A side that has no owner here comes back as default, and the touch is dropped.
        if (first.Object is null || second.Object is null)
            return;
        // Two moving bodies both report their touch.
        foreach (var known in touches)
            if (known.First == first && known.Second == second)
                return;
        var arm = data.Contact0.RelativePosition1.ToSystem();
        // The normal pushes the second side away.
        var normal = -data.Contact0.Normal.ToSystem();
        // The contact's arm is relative to the first body, so adding that body's position gives
        // the point in the world.
        touches.Add(new Touch(first, second, arbiter.Body1.Position.ToSystem() + arm, normal));
    }

    /// <summary>
    /// The key holds the shape ids of both sides in one pair, so a body with several shapes is
    /// searched for whichever id is its own. A walker answers with no collider.
    /// </summary>
    private static Side SideOf(Jitter2.Dynamics.RigidBody body, ArbiterKey key)
    {
        if (body.Tag is CharacterMover mover)
            return new Side(mover.Owner, null);
        foreach (var shape in body.Shapes)
            if ((shape.ShapeId == key.Key1 || shape.ShapeId == key.Key2) && shape is ColliderShape { Collider: var collider })
                return new Side(collider.Owner, collider);
        return default;
    }

    private static void Tell(Side to, Side other, Vector3 point, Vector3 normal)
    {
        var contact = new Contact(other.Object!, other.Collider, point, normal);
        Tell(to.Object, contact);
        // A collider may sit on an object below its body. Then the body's object hears too, but
        // not twice when both are the same object.
        if (to.Collider?.Body?.Owner is { } body && body != to.Object)
            Tell(body, contact);
    }

    private static void Tell(SceneObject? thing, Contact contact)
    {
        // A listener told a moment ago may have destroyed this object.
        if (thing.Exists())
            thing.Tell<IContactListener, Contact>(contact, static (listener, contact) => listener.OnContact(contact));
    }

    private readonly record struct Side(SceneObject? Object, Collider? Collider);

    private readonly record struct Touch(Side First, Side Second, Vector3 Point, Vector3 Normal);
}
