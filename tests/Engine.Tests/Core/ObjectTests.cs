/*
 * Checks scene objects from the outside: copies made from markup templates, the timing of
 * activation and destruction, errors in hooks, and the arithmetic of places and rectangles.
 * Templates come from Content.Load and stay asleep; Copy wakes a living instance whose hooks show
 * up in Recorder.Said, and test.Frames moves time on. Places are compared through Near, which
 * allows for rounding.
 */
using System.Numerics;

namespace Sixfold.Engine.Tests;

public sealed class ObjectTests
{
    [Fact]
    public void A_copy_lives_inside_the_call_and_its_references_point_into_it()
    {
        using var test = new TestWorld(("Row.xml", """
            <Object name="Row">
              <Recorder label="row" friend="#Icon" part="#Icon" onChange="OnNumber(7)"/>
              <Object name="Icon"><Recorder label="icon"/></Object>
            </Object>
            """));
        var template = test.World.Content.Load<Recorder>("Row")!;
        Assert.Empty(template.Said);

        var copy = template.Copy();

        Assert.Equal(["create", "enable"], copy.Said);
        // The same "#Icon" gives an object for part and a component for friend; in the copy both
        // must lead to the copy's own child, not the template's.
        Assert.Same(copy.Owner.Transform.GetChild(0).Owner, copy.part);
        Assert.Equal(["create", "enable"], ((Recorder)copy.friend!).Said);
        test.Frames(1);
        // Create and enable ran inside Copy; first and frame wait for the next frame.
        Assert.Equal(["create", "enable", "first", "frame"], copy.Said);

        copy.label = "changed";
        // The markup fixes the argument, so the handler gets 7 and the 1 passed here is dropped.
        copy.onChange.Invoke(1);
        // Copies a living object this time. The handler named in the markup comes along and is
        // bound to the new copy, so the number appears in second.Said.
        var second = copy.Copy();
        second.onChange.Invoke(1);
        Assert.Equal("changed", second.label);
        Assert.Equal("number 7", copy.Said[^1]);
        Assert.Equal("number 7", second.Said[^1]);
    }

    [Fact]
    public void An_inactive_copy_sleeps_until_activated()
    {
        using var test = new TestWorld(("Row.xml", "<Object name=\"Row\"><Recorder/></Object>"));
        var copy = test.World.Content.Load<Recorder>("Row")!.CopyInactive();
        test.Frames(2);
        Assert.Empty(copy.Said);
        // The first activation creates and enables; the later one only enables, as creation
        // happens once.
        copy.Owner.SetActive(true);
        copy.Owner.SetActive(false);
        copy.Owner.SetActive(true);
        Assert.Equal(["create", "enable", "disable", "enable"], copy.Said);
    }

    [Fact]
    public void What_is_destroyed_is_gone_at_once_and_says_farewell_at_the_frames_end()
    {
        using var test = new TestWorld();
        var parent = new SceneObject("Parent");
        var child = new SceneObject("Child", parent.Transform);
        var recorder = child.Add<Recorder>();
        test.Frames(1);

        child.Destroy();
        // A second Destroy in the same frame must change nothing.
        child.Destroy();

        Assert.False(recorder.Exists());
        Assert.Equal(0, parent.Transform.ChildCount);
        Assert.Null(test.World.Find("Child"));
        Assert.Equal("frame", recorder.Said[^1]);
        test.Frames(1);
        Assert.Equal(["disable", "destroy"], recorder.Said[^2..]);
    }

    [Fact]
    public void What_is_destroyed_takes_no_place_among_its_siblings_again()
    {
        using var test = new TestWorld();
        var parent = new SceneObject("Parent").Transform;
        var child = new SceneObject("Child", parent).Transform;
        child.Destroy();

        // The child has already left its parent's list; moving it must not put it back in.
        child.MoveToFront();

        Assert.Equal(0, parent.ChildCount);
    }

    [Fact]
    [Provokes("broken on purpose")]
    public void An_error_in_a_hook_ends_that_call_only()
    {
        using var test = new TestWorld();
        var thing = new SceneObject("Faulty");
        // Added before the Recorder, so its exception comes first and would cost the Recorder its
        // frame if it were not contained.
        thing.Add<Faulty>();
        var after = thing.Add<Recorder>();
        test.Frames(3);
        Assert.Contains("frame", after.Said);
        Assert.Contains(test.Errors, e => e.Contains("broken on purpose") && e.Contains("Faulty"));
    }

    [Fact]
    public void Places_hold_through_parents_turns_and_scale_zero()
    {
        using var test = new TestWorld();
        var parent = new SceneObject("Parent").Transform;
        parent.SetPlace(new Vector3(10, 0, 0), Angles.ToRotation(new Vector3(0, 90, 0)));
        var child = new SceneObject("Child", parent).Transform;
        // The quarter turn carries (0, 0, -2) to (-2, 0, 0), and the parent's 10 makes 8. Forward
        // is the negative Z axis, so it turns from (0, 0, -1) to (-1, 0, 0).
        child.LocalPosition = new Vector3(0, 0, -2);

        Near(new Vector3(8, 0, 0), child.Position);
        Near(new Vector3(-1, 0, 0), child.Forward);
        // A change of parent keeps the place in the world and recomputes the local one, in both
        // directions.
        child.SetParent(null);
        Near(new Vector3(8, 0, 0), child.Position);
        child.SetParent(parent);
        Near(new Vector3(0, 0, -2), child.LocalPosition);
        // With scale zero the direction must come from the rotations alone. The local position has
        // to survive as well, so that 8 returns with scale one.
        parent.LocalScale = Vector3.Zero;
        Near(new Vector3(-1, 0, 0), child.Forward);
        parent.LocalScale = Vector3.One;
        Near(new Vector3(8, 0, 0), child.Position);
        Near(new Vector3(20, -130, 10), Angles.FromRotation(Angles.ToRotation(new Vector3(20, -130, 10))));
    }

    [Fact]
    public void A_rectangle_follows_its_parents_edges()
    {
        using var test = new TestWorld(("Panel.xml", """
            <Object name="Panel" rect="center 800 600">
              <Object name="Head" rect="across-top 100 -10 20 20"/>
              <Object name="Corner" rect="bottom-right 50 40 -5 5"/>
              <Object name="Rest"/>
            </Object>
            """));
        var panel = test.World.Content.Load<SceneObject>("Panel")!.Copy();
        var head = (RectTransform)panel.Transform.Find("Head")!;
        var corner = (RectTransform)panel.Transform.Find("Corner")!;
        // 800 less 20 on either side is 760. The panel's top edge lies at 300, and the offset of
        // -10 gives 290.
        Assert.Equal(new Vector2(760, 100), head.Size);
        Near(new Vector3(0, 290, 0), head.Position);
        ((RectTransform)panel.Transform).SetSize(new Vector2(1000, 400));
        Assert.Equal(new Vector2(960, 100), head.Size);
        // The right edge is now at 500 and the bottom at -200; the offsets -5 and 5 give 495 and
        // -195.
        Near(new Vector3(495, -195, 0), corner.Position);
        Assert.Equal(new Vector2(1000, 400), ((RectTransform)panel.Transform.Find("Rest")!).Size);
    }

    [Fact]
    public void Whoever_is_told_of_a_new_size_finds_everything_below_in_its_new_place()
    {
        using var test = new TestWorld(("Panel.xml", """
            <Object name="Panel" rect="center 800 600">
              <Object name="Rest"><Object name="Corner" rect="top-right 50 40"/></Object>
            </Object>
            """));
        var panel = (RectTransform)test.World.Content.Load<SceneObject>("Panel")!.Copy().Transform;
        var corner = panel.Find("Rest/Corner")!;
        // Read once before the change, so a remembered place would show up below as 400, 300. Rest
        // has no rect of its own and fills the panel.
        Near(new Vector3(400, 300, 0), corner.Position);
        var told = new List<Vector3>();
        // Reads the corner while the event is being raised, so everything below must be in place
        // before the telling. Assert.Single also demands that it is raised just once.
        panel.Changed += _ => told.Add(corner.Position);

        panel.SetSize(new Vector2(1000, 400));

        Near(new Vector3(500, 200, 0), Assert.Single(told));
        Near(new Vector3(500, 200, 0), corner.Position);
    }

    /// <summary>
    /// Turns leave small float errors, so less than 0.001 of distance counts as equal.
    /// </summary>
    private static void Near(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 0.001f, $"expected {expected}, found {actual}");

    private sealed class Faulty : Component
    {
        protected override void OnFrame() => throw new InvalidOperationException("broken on purpose");
    }
}
