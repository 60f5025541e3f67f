using System.Diagnostics;
using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Bench;

/// <summary>
/// A busy fixed step allocates nothing, and what the engine adds (walking, ways, triggers, following objects) costs less than the
/// simulation of the bodies itself.
/// </summary>
public sealed class PhysicsFigures : IFigure
{
    private const int Walkers = 6, Bodies = 30, Agents = 8;

    public string Name => "physics";

    public IEnumerable<Measure> Run()
    {
        using var world = new World();
        if (world.Content.Has("Scenes/Arena"))
        {
            world.LoadScene("Arena");
            world.Step(0.02f);
        }
        else
        {
            Box(new Vector3(0, -0.5f, 0), new Vector3(42, 1, 42));
            for (var i = 0; i < 150; i++)
                Box(new Vector3(i * 7 % 38 - 19, 0.75f, i * 11 % 37 - 18), new Vector3(0.8f, 1.5f, 0.6f));
        }

        var chance = new Random(5);
        var walkers = new List<CharacterMover>();
        var bodies = new List<RigidBody>();
        var agents = new List<NavAgent>();
        for (var i = 0; i < Walkers; i++)
            walkers.Add(Thing("Walker").Add<CharacterMover>());
        for (var i = 0; i < Agents; i++)
            agents.Add(Thing("Agent").Add<NavAgent>());
        for (var i = 0; i < Bodies; i++)
        {
            var thing = Thing("Body");
            thing.Transform.Position += Vector3.UnitY * 2;
            thing.Add<BoxCollider>().Size = new Vector3(0.4f);
            bodies.Add(thing.Add<RigidBody>());
        }
        for (var i = 0; i < 6000; i++)
            Step(i);

        // The best of many short runs: other work on the machine only ever adds time.
        var module = world.Module<PhysicsModule>();
        var (ours, simulation, whole) = (double.PositiveInfinity, double.PositiveInfinity, double.PositiveInfinity);
        var bytes = new List<long>();
        const int runs = 41, steps = 100;
        for (var run = 0; run < runs; run++)
        {
            var inside = 0.0;
            var before = GC.GetAllocatedBytesForCurrentThread();
            var clock = Stopwatch.GetTimestamp();
            for (var i = 0; i < steps; i++)
            {
                Step(i);
                inside += module.SimulationTime.TotalMilliseconds;
            }
            var all = Stopwatch.GetElapsedTime(clock).TotalMilliseconds;
            (ours, simulation, whole) = (Math.Min(ours, (all - inside) / steps), Math.Min(simulation, inside / steps), Math.Min(whole, all / steps));
            bytes.Add(GC.GetAllocatedBytesForCurrentThread() - before);
        }
        // A list that grows once more is no steady play: what counts is the usual run.
        bytes.Sort();
        yield return new Measure("physics: bytes a step, 6 walkers, 30 bodies, 8 agents", bytes[runs / 2] / (double)steps, 0, "B");
        yield return new Measure("physics: our part of the step, against the bodies' part", ours, simulation, "ms");
        yield return new Measure("physics: the whole step, against its 20 ms", whole, 20, "ms", 0.1);

        var hits = new RayHit[5];
        var rays = Stopwatch.GetTimestamp();
        for (var i = 0; i < 100_000; i++)
            Physics.RayCastAll(new Vector3(0, 1.5f, 0), new Vector3(MathF.Sin(i), 0, MathF.Cos(i)), hits);
        yield return new Measure("physics: a ray through the arena, up to 5 hits", Stopwatch.GetElapsedTime(rays).TotalMilliseconds / 100, 10, "µs");

        SceneObject Thing(string name)
        {
            var thing = new SceneObject(name);
            thing.Transform.Position = Spot();
            return thing;
        }

        Vector3 Spot()
        {
            Navigation.Nearest(new Vector3(chance.NextSingle() * 36 - 18, 0, chance.NextSingle() * 36 - 18), 5, out var spot);
            return spot;
        }

        void Step(int i)
        {
            if (i % 50 == 0)
                foreach (var walker in walkers)
                    walker.Guidance = Vector3.Transform(new Vector3(4, 0, 0), Quaternion.CreateFromAxisAngle(Vector3.UnitY, chance.NextSingle() * 7));
            if (i % 25 == 0)
                foreach (var body in bodies)
                    body.AddForce(new Vector3(chance.NextSingle() - 0.5f, 1, chance.NextSingle() - 0.5f) * 4, Push.Velocity);
            foreach (var agent in agents)
                if (!agent.IsPathPending && (agent.Destination is null || agent.RemainingDistance < 0.3f))
                    agent.Destination = Spot();
            world.Step(0.02f);
        }
    }

    private static void Box(Vector3 center, Vector3 size)
    {
        var box = new SceneObject("Box");
        box.Transform.Position = center;
        box.Add<BoxCollider>().Size = size;
    }
}
