using System.Numerics;

namespace Sixfold.Engine.Tests;

public sealed class BodyTests
{
    [Fact]
    public void A_body_falls_rests_sleeps_and_wakes_by_a_push()
    {
        using var test = new TestWorld();
        Solids.Floor();
        var ball = Solids.Ball(new Vector3(0, 2, 0));
        test.Frames(20);
        Assert.InRange(ball.Velocity.Y, -4.2f, -3.6f);
        test.Frames(300);
        Assert.Equal(0.25f, ball.Transform.Position.Y, 0.02f);
        Assert.True(ball.IsSleeping);
        ball.AddForce(new Vector3(3, 0, 0), Push.Impulse);
        test.Frames(25);
        Assert.InRange(ball.Transform.Position.X, 0.8f, 1.6f);
    }

    [Fact]
    public void A_body_stays_as_it_is_turned_in_a_frame_before_its_first_step()
    {
        using var test = new TestWorld();
        var ball = Solids.Ball(Vector3.Zero);
        test.World.Step(0.001f);
        Assert.Equal(Quaternion.Identity, ball.Transform.Rotation);
    }

    [Fact]
    public void A_part_stays_solid_that_is_taken_off_as_the_body_is_switched_off()
    {
        using var test = new TestWorld();
        var ball = Solids.Ball(Vector3.Zero);
        var part = new SceneObject("Part", ball.Transform);
        part.Transform.LocalPosition = new Vector3(3, 0, 0);
        part.Add<BoxCollider>();
        test.Frames(1);
        part.Transform.SetParent(null, keepWorldPlace: true);
        ball.Owner.SetActive(false);
        test.Frames(2);
        Assert.True(Physics.RayCast(part.Transform.Position + new Vector3(0, 5, 0), -Vector3.UnitY, out _, 10));
    }

    [Fact]
    public void Pushes_mean_what_they_say()
    {
        using var test = new TestWorld();
        test.World.Module<PhysicsModule>().Gravity = Vector3.Zero;
        (Push Kind, float Speed)[] pushes = [(Push.Force, 0.01f), (Push.Impulse, 0.5f), (Push.Acceleration, 0.02f), (Push.Velocity, 1)];
        foreach (var (kind, speed) in pushes)
        {
            var ball = Solids.Ball(Vector3.Zero);
            ball.Mass = 2;
            ball.AddForce(Vector3.UnitX, kind);
            Assert.Equal(speed, ball.Velocity.X, 1e-4f);
            ball.AddTorque(Vector3.UnitY, kind);
            Assert.True(ball.AngularVelocity.Y > 0);
            ball.Owner.Destroy();
        }
    }

    [Fact]
    public void A_body_made_of_parts_keeps_its_objects_place_and_falls_over_its_edge()
    {
        using var test = new TestWorld();
        Solids.Floor();
        var hammer = new SceneObject("Hammer");
        hammer.Transform.Position = new Vector3(0, 1, 0);
        var head = new SceneObject("Head", hammer.Transform);
        head.Transform.LocalPosition = new Vector3(1, 0, 0);
        head.Add<BoxCollider>().Size = new Vector3(0.5f);
        var stick = new SceneObject("Stick", hammer.Transform);
        stick.Add<BoxCollider>().Size = new Vector3(1.5f, 0.05f, 0.05f);
        hammer.Add<RigidBody>();
        test.Frames(1);
        Assert.True(Vector3.Distance(hammer.Transform.Position, new Vector3(0, 1, 0)) < 0.01f);
        Assert.True(Physics.RayCast(new Vector3(1, 5, 0), -Vector3.UnitY, out var hit));
        Assert.Same(head, hit.Object);
        Assert.Same(hammer, hit.Body!.Owner);
        test.Frames(200);
        Assert.True(head.Transform.Position.Y is > 0.2f and < 0.3f, $"{head.Transform.Position}");
    }

    [Fact]
    public void A_fast_ball_does_not_pass_a_thin_wall_and_tells_what_it_hit()
    {
        using var test = new TestWorld();
        var wall = Solids.Box(new Vector3(0, 0, -5), new Vector3(4, 4, 0.1f));
        var ball = Solids.Ball(Vector3.Zero, 0.05f);
        ball.UsesGravity = false;
        ball.Velocity = new Vector3(0, 0, -60);
        var ear = ball.Owner.Add<Ear>();
        var wallEar = wall.Add<Ear>();
        test.Frames(20);
        Assert.True(ball.Transform.Position.Z > -5, $"{ball.Transform.Position}");
        var contact = Assert.Single(ear.Contacts);
        Assert.Same(wall, contact.Object);
        Assert.True(contact.Normal.Z > 0.99f, $"{contact.Normal}");
        Assert.Equal(-4.95f, contact.Point.Z, 0.1f);
        Assert.Same(ball.Owner, Assert.Single(wallEar.Contacts).Object);
        Assert.True(wallEar.Contacts[0].Normal.Z < -0.99f);
    }

    [Fact]
    public void Triggers_tell_who_enters_stays_and_leaves_and_keep_quiet_about_the_ground()
    {
        using var test = new TestWorld();
        Solids.Floor();
        var door = Solids.Box(new Vector3(0, 1, 0), new Vector3(1, 2, 1));
        door.Get<BoxCollider>()!.IsTrigger = true;
        var ear = door.Add<Ear>();
        var walker = Solids.Walker(new Vector3(-2, 0, 0));
        var chest = new SceneObject("Chest", walker.Transform);
        chest.Transform.LocalPosition = new Vector3(0, 1, 0);
        chest.Add<SphereCollider>().Radius = 0.2f;
        var walkerEar = walker.Owner.Add<Ear>();
        walker.Guidance = new Vector3(3, 0, 0);
        test.Frames(80);
        Assert.Equal("enter Chest", ear.Said[0]);
        Assert.Equal("leave Chest", ear.Said[^1]);
        Assert.All(ear.Said.Skip(1).SkipLast(1), s => Assert.Equal("stay Chest", s));
        Assert.InRange(ear.Said.Count, 15, 40);
        Assert.Equal("enter Box", walkerEar.Said[0]);

        walker.Guidance = Vector3.Zero;
        walker.Position = new Vector3(0, 0, 0);
        test.Frames(2);
        chest.Destroy();
        test.Frames(2);
        Assert.Equal("leave Chest", ear.Said[^1]);
    }

    [Fact]
    public void Whoever_is_inside_a_trigger_hears_when_it_goes_but_not_when_it_grows()
    {
        using var test = new TestWorld();
        var door = Solids.Box(new Vector3(0, 1, 0), new Vector3(1, 2, 1));
        var shape = door.Get<BoxCollider>()!;
        shape.IsTrigger = true;
        var ball = Solids.Ball(new Vector3(0, 1, 0));
        ball.IsKinematic = true;
        var ear = ball.Owner.Add<Ear>();
        test.Frames(1);
        shape.Size *= 1.5f;
        test.Frames(1);
        door.SetActive(false);
        test.Frames(2);
        Assert.Equal(["enter Box", "stay Box", "leave Box"], ear.Said);
    }

    [Fact]
    public void Parts_of_the_interface_can_meet_triggers_too()
    {
        using var test = new TestWorld(("Wheel.xml", """
            <Object name="Wheel" rect="center 400 400">
              <Object name="Arrow" rect="center 20 20 0 200"><BoxCollider size="20 20 10" isTrigger="true"/></Object>
              <Object name="Disc" rect="center 400 400">
                <Object name="First" rect="center 40 40 0 190"><BoxCollider size="40 40 10"/></Object>
                <Object name="Second" rect="center 40 40 190 0"><BoxCollider size="40 40 10"/></Object>
              </Object>
            </Object>
            """));
        var wheel = test.World.Content.Load<SceneObject>("Wheel")!.Copy();
        var ear = wheel.FindDeep("Arrow")!.Add<Ear>();
        for (var i = 0; i < 120; i++)
        {
            wheel.FindDeep("Disc")!.Transform.Rotate(Vector3.UnitZ, 3);
            test.Frames(1);
        }
        Assert.Equal(["enter First", "enter Second", "enter First"], ear.Said.Where(s => s.StartsWith("enter", StringComparison.Ordinal)));
    }

    [Fact]
    public void A_chain_hangs_swings_with_what_carries_it_and_stiffens_without_its_joints()
    {
        using var test = new TestWorld();
        var hand = new SceneObject("Hand");
        hand.Transform.Position = new Vector3(0, 2, 0);
        var above = (RigidBody?)null;
        var links = new List<SceneObject>();
        for (var i = 0; i < 4; i++)
        {
            var link = new SceneObject("Link", hand.Transform);
            link.Transform.LocalPosition = new Vector3(0.05f * (i + 1), 0, 0);
            var body = link.Add<RigidBody>();
            body.Mass = 0.05f;
            body.Drag = 1;
            body.AngularDrag = 2;
            var joint = link.Add<BallJoint>();
            joint.Anchor = new Vector3(-0.05f, 0, 0);
            joint.ConnectedBody = above;
            above = body;
            links.Add(link);
        }
        test.Frames(500);
        Assert.True(Vector3.Distance(links[3].Transform.Position, new Vector3(0, 1.8f, 0)) < 0.03f, $"{links[3].Transform.Position}");

        // However the hand moves, also between fixed steps, the chain stays on it.
        for (var i = 0; i < 100; i++)
        {
            hand.Transform.Position += new Vector3(0.05f, 0, 0);
            test.Frames(1, 0.007f);
            Assert.True(Vector3.Distance(links[0].Transform.Position, hand.Transform.Position) < 0.1f, $"{i}: {links[0].Transform.Position - hand.Transform.Position}");
        }
        hand.Transform.Position = new Vector3(50, 2, 0);
        test.Frames(1);
        Assert.True(Vector3.Distance(links[3].Transform.Position, hand.Transform.Position) < 0.25f);

        foreach (var link in links)
        {
            link.Get<Joint>().DestroyNow();
            link.Get<RigidBody>().DestroyNow();
        }
        var place = links[3].Transform.LocalPosition;
        hand.Transform.Rotate(Vector3.UnitX, 90);
        test.Frames(20);
        Assert.Equal(place, links[3].Transform.LocalPosition);
    }

    [Fact]
    public void A_hinge_turns_about_its_axis_within_its_limits()
    {
        using var test = new TestWorld();
        var door = new SceneObject("Door");
        door.Transform.Position = new Vector3(0.5f, 1, 0);
        door.Add<BoxCollider>().Size = new Vector3(1, 2, 0.1f);
        var body = door.Add<RigidBody>();
        var hinge = door.Add<HingeJoint>();
        hinge.Anchor = new Vector3(-0.5f, 0, 0);
        (hinge.MinAngle, hinge.MaxAngle) = (-60, 60);
        for (var i = 0; i < 200; i++)
        {
            body.AddForceAt(new Vector3(0, 0, -5), door.Transform.ToWorld(new Vector3(0.5f, 0, 0)));
            test.Frames(1);
        }
        var angles = door.Transform.LocalAngles;
        Assert.True(MathF.Abs(angles.Y - 60) < 5 && MathF.Abs(angles.X) < 2 && MathF.Abs(angles.Z) < 2, $"{angles}");
        Assert.Equal(1, door.Transform.Position.Y, 0.02f);
    }

    private sealed class Ear : Component, ITriggerListener, IContactListener
    {
        public readonly List<string> Said = [];
        public readonly List<Contact> Contacts = [];

        public void OnTriggerEnter(Collider other) => Said.Add($"enter {other.Owner.Name}");

        public void OnTriggerStay(Collider other) => Said.Add($"stay {other.Owner.Name}");

        public void OnTriggerLeave(Collider other) => Said.Add($"leave {other.Owner.Name}");

        public void OnContact(in Contact contact) => Contacts.Add(contact);
    }

    [Fact]
    public void One_thing_that_cannot_be_simulated_holds_up_no_other()
    {
        using var test = new TestWorld();
        Solids.Floor();
        var sheet = Solids.Ball(new Vector3(0, 3, 0));
        var shape = sheet.Owner.Add<MeshCollider>();
        (shape.Model, shape.Convex) = (new CollisionMesh([Vector3.Zero, Vector3.UnitX, Vector3.UnitZ], [0, 1, 2]), true);
        sheet.Get<SphereCollider>()!.Destroy();
        Solids.Box(new Vector3(2, 3, 0), new Vector3(float.NaN)).Add<RigidBody>();
        Solids.Ball(new Vector3(4, 3, 0)).Owner.Add<HingeJoint>().Axis = Vector3.Zero;
        test.Frames(2);

        var ball = Solids.Ball(new Vector3(6, 3, 0));
        test.Frames(100);

        Assert.Equal(0.25f, ball.Transform.Position.Y, 0.02f);
        Assert.True(sheet.Transform.Position.Y < 1);
    }
}
