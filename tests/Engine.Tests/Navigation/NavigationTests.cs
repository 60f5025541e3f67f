using System.Numerics;

namespace Sixfold.Engine.Tests;

public sealed class NavigationTests
{
    [Fact]
    public void Ways_lead_through_doors_over_stairs_and_ramps_and_not_into_walls()
    {
        using var test = new TestWorld();
        Solids.Floor(30);
        // A wall across with one door, and a platform behind it with stairs on one side and a ramp on the other.
        Solids.Box(new Vector3(-6, 1.5f, 0), new Vector3(16, 3, 0.3f));
        Solids.Box(new Vector3(9.2f, 1.5f, 0), new Vector3(12, 3, 0.3f));
        Solids.Box(new Vector3(-8, 1, -8), new Vector3(6, 2, 6));
        for (var i = 0; i < 8; i++)
            Solids.Box(new Vector3(-5 + 0.15f + i * 0.3f, 1 - i * 0.125f, -8), new Vector3(0.3f, 2 - i * 0.25f, 2));
        var way = new List<Vector3>();

        Assert.True(Navigation.FindPath(new Vector3(0, 0, 5), new Vector3(0, 0, -5), way));
        Assert.Contains(way, p => p.X is > 2 and < 3.2f && MathF.Abs(p.Z) < 1);
        Assert.InRange(Length(new Vector3(0, 0, 5), way), 11, 12.5f);

        Assert.True(Navigation.FindPath(new Vector3(0, 0, 5), new Vector3(-9, 2, -8), way));
        Assert.Equal(2, way[^1].Y, 0.05f);
        Assert.True(Navigation.IsReachable(new Vector3(0, 0, 5), new Vector3(-9, 2, -8)));

        Assert.True(Navigation.Nearest(new Vector3(-6, 0.2f, 0.1f), 1, out var beside));
        Assert.InRange(MathF.Abs(beside.Z), 0.35f, 0.6f);
        Assert.False(Navigation.Nearest(new Vector3(0, 9, 0), 2, out _));
    }

    [Fact]
    public void The_nearest_ground_is_found_at_once_from_far_away()
    {
        using var test = new TestWorld();
        Solids.Floor(20);
        Assert.True(Navigation.Nearest(new Vector3(0, 0, 0), 1, out _));

        // A busy machine makes single tries slow.
        Assert.Contains(Enumerable.Range(0, 10).Select(static _ => Find()), static seconds => seconds < 0.5);

        static double Find()
        {
            var start = System.Diagnostics.Stopwatch.GetTimestamp();
            Assert.True(Navigation.Nearest(new Vector3(300_000, 0, 5), float.PositiveInfinity, out var edge));
            Assert.InRange(edge.X, 9, 10);
            return System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalSeconds;
        }
    }

    [Fact]
    public void Ground_is_made_anew_where_it_changed()
    {
        using var test = new TestWorld();
        Solids.Floor(20);
        var gate = Solids.Box(new Vector3(0, 1, 0), new Vector3(20, 2, 0.5f));
        var (near, far) = (new Vector3(0, 0, 5), new Vector3(0, 0, -5));
        var way = new List<Vector3>();
        Assert.False(Navigation.FindPath(near, far, way));
        Assert.InRange(way[^1].Z, 0.3f, 0.8f);

        gate.Transform.Position = new Vector3(4, 1, 0);
        Assert.True(Navigation.FindPath(near, far, way));
        gate.Transform.Position = new Vector3(0, 1, 0);
        Assert.False(Navigation.IsReachable(near, far));
        gate.Destroy();
        test.Frames(1);
        Assert.True(Navigation.FindPath(near, far, way));
        Assert.Single(way);
    }

    [Fact]
    public void All_who_hunt_someone_out_of_reach_come_as_near_as_they_can()
    {
        using var test = new TestWorld();
        Solids.Floor(30);
        Solids.Box(new Vector3(0, 1, -8), new Vector3(1, 2, 1));
        var hunters = new List<NavAgent>();
        for (var i = 0; i < 5; i++)
            hunters.Add(Solids.Walker(new Vector3(i - 2, 0, 5)).Owner.Add<NavAgent>());
        for (var i = 0; i < 300; i++)
        {
            // As a hunter does who looks where his prey is.
            hunters.ForEach(hunter => hunter.Destination = new Vector3(0, 2, -8));
            test.Frames(1);
        }
        Assert.All(hunters, hunter => Assert.True(Vector3.Distance(hunter.Position, new Vector3(0, 0, -8)) < 2.5f, $"{hunter.Position}"));
    }

    [Fact]
    public void Areas_are_kept_off_and_blocked_ground_is_none()
    {
        using var test = new TestWorld();
        Solids.Floor(20);
        var mud = Solids.Box(new Vector3(-2, -0.04f, 0), new Vector3(16, 0.1f, 2));
        mud.Add<NavArea>().area = 3;
        var pit = Solids.Box(new Vector3(7, 0.01f, 0), new Vector3(2, 0.1f, 2));
        pit.Add<NavArea>().isBlocked = true;
        var (near, far) = (new Vector3(-5, 0, 5), new Vector3(-5, 0, -5));
        var way = new List<Vector3>();
        Assert.True(Navigation.FindPath(near, far, way));
        Assert.Equal(10, Length(near, way), 0.3f);
        Assert.True(Navigation.FindPath(near, far, way, areas: 1));
        Assert.True(Length(near, way) > 20, $"{Length(near, way)}");
        Assert.True(Navigation.Nearest(new Vector3(0, 0, 0), 3, out var found, areas: 1));
        Assert.InRange(MathF.Abs(found.Z), 1, 1.5f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Agents_arrive_past_each_other(bool hasMovers)
    {
        using var test = new TestWorld();
        Solids.Floor(24);
        // All have to pass one door, half of them from each side.
        Solids.Box(new Vector3(-6.6f, 1, 0), new Vector3(12, 2, 0.3f));
        Solids.Box(new Vector3(6.6f, 1, 0), new Vector3(12, 2, 0.3f));
        var agents = new List<NavAgent>();
        for (var i = 0; i < 8; i++)
        {
            var side = i % 2 * 2 - 1;
            var thing = new SceneObject($"Agent{i}");
            thing.Transform.Position = new Vector3(i - 4, 0, side * 6);
            if (hasMovers)
                thing.Add<CharacterMover>();
            var agent = thing.Add<NavAgent>();
            agent.Destination = new Vector3(4 - i, 0, -side * 6);
            agents.Add(agent);
        }
        Assert.All(agents, a => Assert.True(a.IsPathPending && float.IsPositiveInfinity(a.RemainingDistance)));
        test.Frames(10);
        Assert.All(agents, a => Assert.True(!a.IsPathPending && a.RemainingDistance is > 10 and < 25));
        agents[0].IsStopped = true;
        var held = agents[0].Position;
        test.Frames(50);
        Assert.True(Vector3.Distance(held, agents[0].Position) < 0.6f);
        agents[0].IsStopped = false;
        test.Frames(700);
        Assert.All(agents, a => Assert.True(a.RemainingDistance < 0.3f, $"{a.Owner.Name} is at {a.Position}, {a.RemainingDistance} to go"));
        Assert.All(agents, a => Assert.True(Vector3.Distance(a.Owner.Transform.Position, a.Position) < 0.1f));
    }

    [Fact]
    public void Nobody_trembles_while_he_gives_way()
    {
        using var test = new TestWorld();
        Solids.Floor(30);
        var walkers = new List<(NavAgent Agent, Vector3 Forward, float Swing, int Swings)>();
        for (var i = 0; i < 8; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 8 + i % 3 * 0.1f);
            var agent = Solids.Walker(new Vector3(sin, 0, cos) * 7).Owner.Add<NavAgent>();
            (agent.speed, agent.angularSpeed) = (4, 240);
            agent.Transform.LookAt(Vector3.Zero);
            agent.Destination = new Vector3(-sin, 0, -cos) * 7;
            walkers.Add((agent, agent.Transform.Forward, 0, 0));
        }
        for (var frame = 0; frame < 200; frame++)
        {
            test.Frames(1);
            for (var i = 0; i < walkers.Count; i++)
            {
                var (agent, before, swing, swings) = walkers[i];
                var forward = agent.Transform.Forward;
                var turn = float.RadiansToDegrees(MathF.Asin(Math.Clamp(Vector3.Cross(before, forward).Y, -1, 1)));
                var isBack = turn * swing < 0;
                walkers[i] = (agent, forward, isBack ? turn : swing + turn, swings + (isBack && MathF.Abs(swing) > 1.5f ? 1 : 0));
            }
        }
        Assert.True(walkers.Max(static one => one.Swings) <= 4, string.Join(' ', walkers.Select(static one => one.Swings)));
    }

    [Fact]
    public void Who_squeezed_past_others_makes_room_again_once_he_is_there()
    {
        using var test = new TestWorld();
        Solids.Floor(30);
        var crowd = new List<NavAgent>();
        for (var i = 0; i < 6; i++)
        {
            var agent = new SceneObject().Add<NavAgent>();
            agent.Transform.Position = new Vector3(i - 2.5f, 0, 8);
            agent.Destination = Vector3.Zero;
            crowd.Add(agent);
        }
        test.Frames(500);
        crowd.ForEach(static agent => agent.stoppingDistance = 2);
        test.Frames(300);
        for (var i = 0; i < crowd.Count; i++)
            Assert.All(crowd[..i], other => Assert.True(Vector3.Distance(other.Position, crowd[i].Position) > 0.4f, $"{other.Position} {crowd[i].Position}"));
    }

    [Fact]
    public void Who_follows_a_faster_one_never_turns_back()
    {
        using var test = new TestWorld();
        Solids.Floor(60);
        var hunter = new SceneObject().Add<NavAgent>();
        hunter.Transform.Position = new Vector3(0, 0, 28);
        var prey = new Vector3(0, 0, 25);
        for (var i = 0; i < 400; i++)
        {
            var before = hunter.Position.Z;
            prey.Z -= 0.08f;
            hunter.Destination = prey;
            test.Frames(1);
            Assert.True(hunter.Position.Z <= before, $"{hunter.Position} after {i} frames");
        }
        Assert.True(hunter.Position.Z < 5, $"{hunter.Position}");
    }

    /// <summary>While somebody else turned the body, it walked another way.</summary>
    [Fact]
    public void Who_is_sent_back_turns_there_without_a_glance_ahead()
    {
        using var test = new TestWorld();
        Solids.Floor(30);
        var agent = Solids.Walker(Vector3.Zero).Owner.Add<NavAgent>();
        (agent.speed, agent.angularSpeed) = (4, 0);
        agent.Destination = new Vector3(0, 0, -12);
        test.Frames(40);
        agent.Transform.LookAt(agent.Transform.Position + Vector3.UnitX);

        (agent.Destination, agent.angularSpeed) = (new Vector3(0, 0, 12), 240);
        var least = 0f;
        for (var frame = 0; frame < 60; frame++)
        {
            test.Frames(1);
            least = Math.Min(least, agent.Transform.Forward.Z);
        }
        Assert.Equal(0, least, 0.01f);
        Assert.Equal(1, agent.Transform.Forward.Z, 0.05f);
    }

    [Fact]
    public void Whoever_got_onto_a_crate_steps_down_and_goes_on()
    {
        using var test = new TestWorld();
        Solids.Floor(20);
        Solids.Box(new Vector3(0, 0.75f, 0), new Vector3(2, 1.5f, 2));
        var walker = Solids.Walker(new Vector3(0, 1.5f, 0));
        var agent = walker.Owner.Add<NavAgent>();
        agent.Destination = new Vector3(-6, 0, 3);
        test.Frames(250);
        Assert.True(agent.RemainingDistance < 0.2f && walker.Position.Y < 0.1f, $"{walker.Position}");
    }

    private static float Length(Vector3 from, List<Vector3> way)
    {
        var length = 0f;
        foreach (var point in way)
        {
            length += Vector3.Distance(from, point);
            from = point;
        }
        return length;
    }
}
