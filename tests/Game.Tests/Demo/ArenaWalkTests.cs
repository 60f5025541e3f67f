using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Demo;

namespace Sixfold.Game.Tests.Demo;

public sealed class ArenaWalkTests
{
    [Fact]
    public void Eight_people_go_their_ways_around_a_visitor_who_walks_jumps_and_looks()
    {
        using var world = new World();
        world.LoadScene("ArenaWalk");
        for (var i = 0; i < 10; i++)
            world.Step(0.02f);
        var visitor = world.Find<Visitor>()!;
        var mover = visitor.Owner.Get<CharacterMover>()!;
        var played = world.Module<InputModule>().Played;
        var start = mover.Position;
        Assert.NotNull(visitor.Seen);

        played.Down(Key.W);
        Step(50);
        Assert.InRange(Vector3.Distance(start, mover.Position), 2.4f, 3.1f);
        played.Strike(Key.Space);
        var highest = 0f;
        for (var i = 0; i < 30; i++)
        {
            Step(1);
            highest = Math.Max(highest, mover.Position.Y);
        }
        Assert.InRange(highest, 0.9f, 1.2f);

        // He keeps running about in their way.
        played.Down(Key.LeftShift).Down(Key.A);
        var people = world.FindAll<Wanderer>();
        Assert.Equal(8, people.Count);
        var marks = new Vector3[8];
        var still = new float[8];
        for (var i = 0; i < 3 * 60 * 50; i++)
        {
            if (i % 200 == 0)
                mover.Position = people[i / 200 % 8].Transform.Position + new Vector3(1, 0.1f, 0);
            world.Step(0.02f);
            for (var j = 0; j < 8; j++)
            {
                var at = people[j].Transform.Position;
                Assert.True(at.Y > -0.05f, $"{people[j]} fell through the ground at {at}");
                still[j] += 0.02f;
                if (Vector3.Distance(marks[j], at) > 0.5f)
                    (marks[j], still[j]) = (at, 0);
                Assert.True(still[j] < 8, $"{people[j]} is stuck at {at}");
            }
        }
        Assert.All(people, p => Assert.True(p.Visits >= 6, $"{p} got to {p.Visits} places"));

        void Step(int count)
        {
            for (var i = 0; i < count; i++)
                world.Step(0.02f);
        }
    }
}
