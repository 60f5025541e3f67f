using System.Numerics;

namespace Sixfold.Engine.Tests;

public sealed class WalkTests
{
    [Fact]
    public void Stairs_are_climbed_and_descended_without_a_halt()
    {
        using var test = new TestWorld();
        Solids.Floor(80);
        for (var i = 0; i < 12; i++)
            Solids.Box(new Vector3(2 + i * 0.3f + 5, 0.125f + i * 0.125f, 0), new Vector3(10, 0.25f * (i + 1), 3));
        var walker = Solids.Walker(Vector3.Zero);
        walker.Guidance = new Vector3(4, 0, 0);
        var slowest = float.PositiveInfinity;
        test.Frames(20);
        for (var i = 0; i < 70; i++)
        {
            test.Frames(1);
            slowest = Math.Min(slowest, walker.Velocity.X);
            Assert.True(walker.IsGrounded, $"left the ground at {walker.Position}");
        }
        Assert.Equal(4, slowest, 0.01f);
        Assert.Equal(3, walker.Position.Y, 0.02f);
        walker.Guidance = new Vector3(-4, 0, 0);
        for (var i = 0; i < 90; i++)
        {
            test.Frames(1);
            Assert.True(walker.IsGrounded, $"left the ground at {walker.Position}");
        }
        Assert.Equal(0, walker.Position.Y, 0.02f);
    }

    [Theory]
    [InlineData(30, 4, true)]
    [InlineData(45, 4, true)]
    [InlineData(60, 4, false)]
    [InlineData(60, 12, false)]
    public void Slopes_are_climbed_up_to_the_limit(float angle, float speed, bool isClimbed)
    {
        using var test = new TestWorld();
        Solids.Floor(80);
        var along = new Vector3(MathF.Cos(float.DegreesToRadians(angle)), MathF.Sin(float.DegreesToRadians(angle)), 0);
        var down = new Vector3(along.Y, -along.X, 0);
        Solids.Box(new Vector3(2, 0, 0) + along * 5 + down * 0.5f, new Vector3(12, 1, 4), new Vector3(0, 0, angle));
        var walker = Solids.Walker(Vector3.Zero);
        walker.Guidance = new Vector3(speed, 0, 0);
        var highest = 0f;
        for (var i = 0; i < 80; i++)
        {
            test.Frames(1);
            highest = Math.Max(highest, walker.Position.Y);
        }
        if (isClimbed)
            Assert.True(highest > 2, $"{highest}");
        else
            Assert.True(highest < 0.5f, $"{highest}");

        // Standing still on it is standing still.
        walker.Guidance = Vector3.Zero;
        test.Frames(30);
        var place = walker.Position;
        test.Frames(100);
        Assert.True(Vector3.Distance(place, walker.Position) < 0.001f, $"{place} {walker.Position}");
    }

    [Fact]
    public void Walls_and_corners_are_slid_along_and_never_entered()
    {
        using var test = new TestWorld();
        Solids.Floor(80);
        Solids.Box(new Vector3(2, 1, 0), new Vector3(0.2f, 2, 20));
        var walker = Solids.Walker(Vector3.Zero);
        walker.Guidance = new Vector3(4, 0, 3);
        test.Frames(100);
        Assert.Equal(1.6f, walker.Position.X, 0.01f);
        Assert.Equal(6, walker.Position.Z, 0.3f);

        // An acute corner holds without trembling.
        Solids.Box(new Vector3(1.5f, 1, 9), new Vector3(6, 2, 0.2f), new Vector3(0, 30, 0));
        test.Frames(100);
        var place = walker.Position;
        for (var i = 0; i < 50; i++)
        {
            test.Frames(1);
            Assert.True(Vector3.Distance(place, walker.Position) < 0.002f, $"{place} {walker.Position}");
        }
    }

    [Fact]
    public void A_jump_lands_and_tells_the_height_fallen()
    {
        using var test = new TestWorld();
        Solids.Floor(80);
        Solids.Box(new Vector3(0, 2, 0), new Vector3(2, 4, 2));
        var walker = Solids.Walker(new Vector3(0, 4, 0));
        var falls = new List<float>();
        walker.Landed += falls.Add;
        test.Frames(3);
        Assert.True(walker.Jump(5));
        Assert.False(walker.Jump(5));
        test.Frames(60);
        Assert.Equal(5 * 5 / (2 * 9.81f), Assert.Single(falls), 0.02f);
        Assert.Equal(4, walker.Position.Y, 0.01f);

        walker.Guidance = new Vector3(5, 0, 0);
        test.Frames(90);
        Assert.Equal(4, falls[^1], 0.2f);
        Assert.Equal(2, falls.Count);
        Assert.Equal(0, walker.Position.Y, 0.01f);
    }

    [Fact]
    public void Who_is_led_stands_in_the_way_and_falls_only_when_let_go()
    {
        using var test = new TestWorld();
        Solids.Floor(80);
        var led = Solids.Walker(new Vector3(0, 2, 0));
        var ball = Solids.Ball(new Vector3(2, 0.25f, -0.3f));
        var other = Solids.Walker(new Vector3(4, 0, 0.1f));
        for (var x = 0f; x < 3.7f; x += 0.06f)
        {
            led.Transform.Position = new Vector3(x, 0.1f, 0);
            led.LedVelocity = new Vector3(3, 0, 0);
            test.Frames(1);
            Assert.Equal(0.1f, led.Transform.Position.Y);
        }
        Assert.True(ball.Transform.Position.Z < -0.5f, $"{ball.Transform.Position}");
        test.Frames(40);
        Assert.True(Vector3.Distance(other.Position, led.Position) > 0.5f, $"{other.Position}");

        led.LedVelocity = null;
        test.Frames(40);
        Assert.Equal(0, led.Position.Y, 0.01f);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_body_that_is_used_again_begins_at_rest(bool wasLetGo)
    {
        using var test = new TestWorld();
        Solids.Floor(80);
        var body = Solids.Walker(Vector3.Zero);
        body.LedVelocity = new Vector3(6, 0, 0);
        test.Frames(2);
        if (wasLetGo)
            body.LedVelocity = null;
        body.Owner.SetActive(false);
        test.Frames(2);
        body.Owner.SetActive(true);
        if (!wasLetGo)
            body.LedVelocity = null;
        test.Frames(20);
        Assert.Equal(0, body.Position.X, 0.01f);
    }

    [Fact]
    public void The_limbs_of_who_is_switched_off_are_met_by_rays_and_no_walls()
    {
        using var test = new TestWorld();
        Solids.Floor(80);
        var fallen = Solids.Walker(new Vector3(3, 0, 0));
        new SceneObject("Chest", fallen.Transform).Add<CapsuleCollider>();
        fallen.Enabled = false;
        var walker = Solids.Walker(Vector3.Zero);
        walker.Guidance = new Vector3(4, 0, 0);
        Assert.True(Physics.RayCast(new Vector3(0, 0.3f, 0), Vector3.UnitX, out _, 5));
        test.Frames(100);
        Assert.True(walker.Position.X > 6, $"{walker.Position}");
    }

    [Fact]
    public void Nobody_hangs_on_an_edge_by_his_heel()
    {
        using var test = new TestWorld();
        Solids.Floor(80);
        Solids.Box(new Vector3(0, 1.5f, 0), new Vector3(2, 3, 2));
        foreach (var (beyond, isHeld) in new[] { (-0.1f, true), (0.1f, true), (0.2f, true), (0.28f, false), (0.295f, false) })
        {
            var walker = Solids.Walker(new Vector3(1 + beyond, 3.5f, 0));
            test.Frames(100);
            Assert.True(walker.IsGrounded);
            Assert.True(walker.Position.Y > 2.5f == isHeld, $"{beyond}: {walker.Position}");
            walker.Owner.Destroy();
        }
    }

    [Fact]
    public void A_low_ceiling_stops_a_jump_and_a_low_door_no_walk()
    {
        using var test = new TestWorld();
        Solids.Floor(80);
        Solids.Box(new Vector3(3, 2.4f, 0), new Vector3(4, 1, 4));
        var walker = Solids.Walker(Vector3.Zero);
        walker.Guidance = new Vector3(3, 0, 0);
        test.Frames(55);
        Assert.InRange(walker.Position.X, 2.5f, 3.4f);
        walker.Jump(6);
        var highest = 0f;
        for (var i = 0; i < 20; i++)
        {
            test.Frames(1);
            highest = Math.Max(highest, walker.Position.Y);
        }
        Assert.InRange(highest, 0.05f, 0.11f);
    }

    [Fact]
    public void Loose_things_are_pushed_and_walkers_pass_each_other_in_a_narrow_door()
    {
        using var test = new TestWorld();
        Solids.Floor(80);
        Solids.Box(new Vector3(0, 1, -1.5f), new Vector3(0.3f, 2, 2));
        Solids.Box(new Vector3(0, 1, 1.5f), new Vector3(0.3f, 2, 2));
        var left = Solids.Walker(new Vector3(-3, 0, 0));
        var right = Solids.Walker(new Vector3(3, 0, 0));
        left.Guidance = new Vector3(3, 0, 0);
        right.Guidance = new Vector3(-3, 0, 0);
        test.Frames(300);
        Assert.True(left.Position.X > 2 && right.Position.X < -2, $"{left.Position} {right.Position}");

        var crate = Solids.Box(new Vector3(10, 0.25f, 10), new Vector3(0.5f));
        crate.Add<RigidBody>().Mass = 10;
        var pusher = Solids.Walker(new Vector3(8, 0, 10));
        pusher.Guidance = new Vector3(2, 0, 0);
        test.Frames(150);
        Assert.True(crate.Transform.Position.X > 11, $"{crate.Transform.Position} {pusher.Position}");
    }

    [Fact]
    public void Between_fixed_steps_it_is_drawn_on_its_way()
    {
        using var test = new TestWorld();
        Solids.Floor(80);
        var walker = Solids.Walker(Vector3.Zero);
        walker.Input = new Vector2(0, 1);
        test.Frames(50);
        var before = walker.Transform.Position.Z;
        for (var i = 0; i < 60; i++)
        {
            test.Frames(1, 1 / 144f);
            var now = walker.Transform.Position.Z;
            Assert.Equal(-4 / 144f, now - before, 0.002f);
            before = now;
        }
        walker.Transform.Position = new Vector3(5, 0, 5);
        test.Frames(2, 1 / 144f);
        Assert.True(Vector3.Distance(walker.Transform.Position, new Vector3(5, 0, 5)) < 0.2f);
    }

    [Fact]
    public void Crowded_by_everything_it_never_sticks_or_falls_through()
    {
        using var test = new TestWorld();
        Solids.Floor(30);
        var chance = new Random(7);
        for (var i = 0; i < 120; i++)
            Solids.Box(new Vector3(Spread(12), Spread(1), Spread(12)), new Vector3(0.3f + One() * 2, 0.2f + One(), 0.3f + One() * 2), new Vector3(Spread(30), Spread(180), Spread(30)));
        foreach (var (at, size) in new[] { (new Vector3(15, 5, 0), new Vector3(1, 12, 32)), (new Vector3(0, 5, 15), new Vector3(32, 12, 1)) })
        {
            Solids.Box(at, size);
            Solids.Box(-at + new Vector3(0, 10, 0), size);
        }
        var walker = Solids.Walker(new Vector3(0, 4, 0));
        var mark = walker.Position;
        var still = 0;
        for (var i = 0; i < 15000; i++)
        {
            if (i % 40 == 0)
                walker.Guidance = Vector3.Transform(new Vector3(5, 0, 0), Quaternion.CreateFromAxisAngle(Vector3.UnitY, One() * 7));
            if (i % 25 == 0)
                walker.Jump(5);
            test.Frames(1);
            Assert.InRange(walker.Position.Y, -0.01f, 12);
            still = Vector3.Distance(mark, walker.Position) < 0.5f ? still + 1 : 0;
            if (still == 0)
                mark = walker.Position;
            Assert.True(still < 1000, $"stuck at {walker.Position} in step {i}");
        }

        float One() => chance.NextSingle();
        float Spread(float by) => (One() * 2 - 1) * by;
    }

    [Fact]
    public void Nobody_sticks_to_a_corner_that_several_solids_share()
    {
        using var world = new TestWorld();
        Solids.Floor();
        // As boulders and pillars are built.
        for (var turn = 0; turn < 180; turn += 45)
            Solids.Box(new Vector3(0, 1.1f, 0), new Vector3(2.6f, 2.2f, 1.077f), new Vector3(0, turn, 0));
        for (var i = 0; i < 60; i++)
        {
            var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, i * MathF.Tau / 60);
            var walker = Solids.Walker(Vector3.Transform(new Vector3(0.4f, 0, 3), turn));
            walker.Guidance = Vector3.Transform(new Vector3(0, 0, -4), turn);
            world.Frames(60);
            var (place, speed) = (walker.Position, walker.Velocity.Length());
            world.Frames(5);
            Assert.True(speed < 0.1f || Vector3.Distance(place, walker.Position) > speed * 0.05f, $"He walks on the spot at {place}.");
            walker.Owner.Destroy();
        }
    }

    [Fact]
    public void A_landing_that_nobody_was_told_of_is_none_of_the_next_life()
    {
        using var test = new TestWorld();
        Solids.Floor();
        var first = Solids.Walker(new Vector3(0, 5, 0));
        var second = Solids.Walker(new Vector3(5, 5, 0));
        var heard = new List<float>();
        first.Landed += _ => second.Owner.SetActive(false);
        second.Landed += heard.Add;
        test.Frames(100);
        Assert.False(second.Owner.IsActive);

        second.Owner.SetActive(true);
        test.Frames(5);

        Assert.Empty(heard);
    }
}
