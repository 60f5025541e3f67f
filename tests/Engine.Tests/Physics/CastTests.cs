using System.Numerics;
using System.Runtime.CompilerServices;

namespace Sixfold.Engine.Tests;

public sealed class CastTests
{
    private const float Near = 0.01f;

    [Fact]
    public void Every_kind_of_collider_is_met_where_its_surface_is()
    {
        using var test = new TestWorld();
        Solids.Box(new Vector3(0, 0, -5), new Vector3(2, 2, 2), new Vector3(0, 45, 0));
        var sphere = new SceneObject("Sphere");
        sphere.Transform.LocalPosition = new Vector3(10, 0, -5);
        sphere.Transform.LocalScale = new Vector3(2);
        sphere.Add<SphereCollider>();
        var capsule = new SceneObject("Capsule");
        capsule.Transform.LocalPosition = new Vector3(20, 0, -5);
        capsule.Transform.LocalAngles = new Vector3(90, 0, 0);
        capsule.Add<CapsuleCollider>();
        foreach (var (x, isConvex) in new[] { (30f, false), (40f, true) })
        {
            var mesh = new SceneObject("Mesh");
            mesh.Transform.LocalPosition = new Vector3(x, 0, -5);
            var collider = mesh.Add<MeshCollider>();
            collider.Model = Wedge();
            collider.Convex = isConvex;
        }

        (float X, float Distance, Vector3 Normal)[] rays =
        [
            (0.5f, 5 - MathF.Sqrt(2) + 0.5f, new Vector3(0.7071f, 0, 0.7071f)),
            (10, 4, Vector3.UnitZ),
            (20, 4, Vector3.UnitZ),
            (30, 5, new Vector3(0, 0.7071f, 0.7071f)),
            (40, 5, new Vector3(0, 0.7071f, 0.7071f)),
        ];
        foreach (var (x, distance, normal) in rays)
        {
            Assert.True(Physics.RayCast(new Vector3(x, 0, 0), -Vector3.UnitZ * 3, out var hit), $"ray at {x}");
            Assert.Equal(distance, hit.Distance, Near);
            Assert.True(Vector3.Distance(normal, hit.Normal) < Near, $"{x}: {hit.Normal}");
            Assert.True(Vector3.Distance(new Vector3(x, 0, -distance), hit.Point) < Near);

            Assert.True(Physics.SphereCast(new Vector3(x, 0, 0), 0.1f, -Vector3.UnitZ, out var touch), $"sphere at {x}");
            Assert.Equal(distance - 0.1f / normal.Z, touch.Distance, Near);
            Assert.True(Vector3.Distance(normal, touch.Normal) < Near, $"{x}: {touch.Normal}");
            Assert.False(Physics.RayCast(new Vector3(x, 0, 0), Vector3.UnitZ, out _));
        }
    }

    [Fact]
    public void All_hits_keep_the_nearest_when_the_buffer_is_short()
    {
        using var test = new TestWorld();
        for (var i = 12; i >= 1; i--)
            Solids.Box(new Vector3(0, 0, -i * 2), Vector3.One);

        var hits = new RayHit[5];
        Assert.Equal(5, Physics.RayCastAll(Vector3.Zero, -Vector3.UnitZ, hits));
        Assert.Equal([1.5f, 3.5f, 5.5f, 7.5f, 9.5f], hits.Select(h => MathF.Round(h.Distance, 3)));
        Assert.Equal(3, Physics.RayCastAll(Vector3.Zero, -Vector3.UnitZ, hits, length: 6));
        Assert.Equal(2, Physics.CapsuleCastAll(new Vector3(0, -1, 0), new Vector3(0, 1, 0), 0.2f, -Vector3.UnitZ, hits, length: 4));
    }

    [Fact]
    public void Layers_and_triggers_choose_what_is_met()
    {
        using var test = new TestWorld(("Layers.txt", "Default\nOverlay\nIgnoreRays\nMap"));
        var ignored = Solids.Box(new Vector3(0, 0, -2), Vector3.One, layer: 2);
        var trigger = Solids.Box(new Vector3(0, 0, -4), Vector3.One);
        trigger.Get<BoxCollider>()!.IsTrigger = true;
        var near = Solids.Box(new Vector3(0, 0, -6), Vector3.One);
        var map = Solids.Box(new Vector3(0, 0, -8), Vector3.One, layer: 3);

        Assert.Same(near, Seen());
        Assert.Same(trigger, Seen(triggers: true));
        Assert.Same(ignored, Seen(Physics.AllLayers));
        Assert.Same(map, Seen(test.World.Content.LayerMask("Map")));
        near.Layer = 2;
        Assert.Same(map, Seen());

        static SceneObject? Seen(int mask = Physics.DefaultMask, bool triggers = false) =>
            Physics.LineCast(Vector3.Zero, new Vector3(0, 0, -20), out var hit, mask, triggers) ? hit.Object : null;
    }

    [Fact]
    public void Colliders_follow_their_objects_at_once()
    {
        using var test = new TestWorld();
        var parent = new SceneObject("Parent");
        var box = Solids.Box(new Vector3(0, 0, -5), Vector3.One);
        box.Transform.SetParent(parent.Transform);
        Assert.True(Sees(4.5f));
        parent.Transform.Position = new Vector3(0, 0, -5);
        Assert.True(Sees(9.5f));
        box.Transform.LocalScale = new Vector3(1, 1, 4);
        Assert.True(Sees(8));
        box.Get<BoxCollider>()!.Center = new Vector3(0, 0, -0.5f);
        Assert.True(Sees(10));
        box.Get<BoxCollider>()!.Enabled = false;
        Assert.False(Sees(10));
        box.Get<BoxCollider>()!.Enabled = true;
        Assert.True(Sees(10));
        parent.Destroy();
        Assert.False(Sees(10));

        static bool Sees(float distance) => Physics.RayCast(Vector3.Zero, -Vector3.UnitZ, out var hit) && MathF.Abs(hit.Distance - distance) < Near;
    }

    [Fact]
    public void Overlaps_find_who_touches()
    {
        using var test = new TestWorld();
        var box = Solids.Box(new Vector3(0, 0, 0), new Vector3(2, 2, 2), new Vector3(0, 45, 0));
        var found = new Collider?[4];
        Assert.Equal(1, Physics.OverlapSphere(new Vector3(1.6f, 0, 0), 0.25f, found));
        Assert.Same(box.Get<BoxCollider>(), found[0]);
        Assert.Equal(0, Physics.OverlapSphere(new Vector3(1.2f, 0, 1.2f), 0.25f, found));
        Assert.Equal(1, Physics.OverlapCapsule(new Vector3(0, 5, 0), new Vector3(0, 1.2f, 0), 0.25f, found));
        Assert.Equal(1, Physics.OverlapBox(new Vector3(1.6f, 0, 0), new Vector3(0.5f), Quaternion.Identity, found));
        Assert.Equal(0, Physics.OverlapBox(new Vector3(1.2f, 0, 1.2f), new Vector3(0.5f), Quaternion.Identity, found));
    }

    [Fact]
    public void Numbers_that_are_none_are_refused_and_move_nothing()
    {
        using var test = new TestWorld();
        Solids.Floor();
        var ball = Solids.Ball(new Vector3(0, 0.25f, 0));
        var walker = Solids.Walker(new Vector3(3, 0, 0));
        test.Frames(5);
        var lines = new List<string>();
        using (Log.Listen(entry => { lock (lines) lines.Add(entry.Text); }))
        {
            var nothing = new Vector3(0, float.NaN, 0);
            var endless = new Vector3(float.PositiveInfinity, 0, 0);
            Assert.False(Physics.RayCast(nothing, -Vector3.UnitY, out _));
            Assert.False(Physics.RayCast(Vector3.UnitY, endless, out _));
            ball.AddForce(nothing);
            ball.AddTorque(endless, Push.Impulse);
            ball.Velocity = endless;
            walker.Position = nothing;
            walker.Guidance = endless;
            Assert.True(lines.Count(l => l.Contains("ignored")) >= 7);
            ball.Transform.Position = nothing;
            walker.Transform.Position = endless;
            test.Frames(5);
        }
        Assert.Equal(2, lines.Count(l => l.Contains("stays where it was")));
        Assert.True(Vector3.Distance(ball.Transform.Position, new Vector3(0, 0.25f, 0)) < 0.02f, $"{ball.Transform.Position}");
        Assert.True(Vector3.Distance(walker.Position, new Vector3(3, 0, 0)) < 0.02f, $"{walker.Position}");
    }

    [Fact]
    public void No_question_keeps_what_it_met_in_memory()
    {
        using var test = new TestWorld(("Scenes/Next.xml", "<Scene/>"));
        var wall = Ask();
        test.World.LoadScene("Next");
        test.Frames(2);
        GC.Collect();
        Assert.False(wall.IsAlive);

        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference Ask()
        {
            Solids.Floor();
            var box = Solids.Box(Vector3.Zero, Vector3.One);
            // The first scene takes in what was there before, and the second ends it.
            test.World.LoadScene("Next");
            test.Frames(1);
            Assert.Equal(2, Physics.OverlapSphere(Vector3.Zero, 1, new Collider?[4]));
            Assert.Equal(2, Physics.OverlapBox(Vector3.Zero, Vector3.One, Quaternion.Identity, new Collider?[4]));
            return new WeakReference(box);
        }
    }

    /// <summary>A roof whose slope passes through its own origin at 45 degrees, falling towards +Z.</summary>
    private static CollisionMesh Wedge()
    {
        Vector3[] v = [new(-1, -1, 1), new(1, -1, 1), new(1, 1, -1), new(-1, 1, -1), new(-1, -1, -1), new(1, -1, -1)];
        return new CollisionMesh(v, [0, 1, 2, 0, 2, 3, 0, 4, 5, 0, 5, 1, 4, 3, 2, 4, 2, 5, 0, 3, 4, 1, 5, 2]);
    }
}
