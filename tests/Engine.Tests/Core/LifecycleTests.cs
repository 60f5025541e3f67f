/*
 * Changes activity, parentage and lifetime in the middle of hooks or after destruction, then
 * compares the hook names in Recorder.Said with the order expected. Acting supplies the
 * interference through two delegates, one run on creation and one on disabling. Destroy leaves the
 * farewell hooks to the end of the frame while DestroyNow runs them at once, so the place of
 * test.Frames between the steps matters.
 */
namespace Sixfold.Engine.Tests;

/// <summary>Hooks that change what is being activated, switched off, copied or destroyed.</summary>
public sealed class LifecycleTests
{
    [Fact]
    public void What_a_hook_switches_on_again_stays_on_as_a_whole()
    {
        using var test = new TestWorld();
        var owner = new SceneObject("Owner");
        var first = owner.Add<Acting>();
        var second = owner.Add<Recorder>();
        // Acting is added before the Recorder, so this runs while SetActive(false) has not yet
        // reached the Recorder. The inner call must win, leaving the Recorder without a disable.
        first.WhenDisabled = () => owner.SetActive(true);

        owner.SetActive(false);

        Assert.True(second.IsActiveAndEnabled);
        Assert.DoesNotContain("disable", second.Said);
        test.Frames(2);
        Assert.Equal("frame", second.Said[^1]);
    }

    [Fact]
    public void A_copy_answers_with_its_component_even_when_creation_removes_another()
    {
        using var test = new TestWorld();
        var owner = new SceneObject("Card");
        owner.Add<Acting>();
        var recorder = owner.Add<Recorder>();
        // Set after the original's Acting was added, so only the copied one destroys itself. Copy
        // must still answer with the Recorder, though its neighbour goes during creation.
        Acting.WhenCreated = made => made.Destroy();
        try
        {
            var copy = recorder.Copy();
            Assert.NotSame(recorder, copy);
            Assert.Equal(["create", "enable"], copy.Said);
        }
        finally
        {
            // The delegate is static and would otherwise act on components of later tests.
            Acting.WhenCreated = null;
        }
    }

    [Fact]
    public void What_is_copied_below_something_destroyed_ends_with_the_frame()
    {
        using var test = new TestWorld();
        var template = new SceneObject("Template").Add<Recorder>();
        var list = new SceneObject("List");
        list.Destroy();

        // The list is destroyed but its frame has not ended, so the copy still gets create and
        // enable, and then shares the list's end.
        var late = template.Copy(list.Transform);

        Assert.False(late.Exists());
        test.Frames(2);
        Assert.Equal(["create", "enable", "disable", "destroy"], late.Said);
    }

    [Fact]
    public void The_destroyed_come_back_by_no_way()
    {
        using var test = new TestWorld(("Row.xml", "<Object name=\"Row\"><Recorder/></Object>"));
        var parent = new SceneObject("Parent");
        var child = new SceneObject("Child", parent.Transform);
        var component = child.Add<Recorder>();
        child.Destroy();

        // Four calls that could each bring the child back: as a root, as a kept object, and by
        // being switched off and on.
        child.Transform.SetParent(null);
        test.World.Keep(child);
        child.SetActive(false);
        child.SetActive(true);

        Assert.Null(test.World.Find("Child"));
        Assert.Null(test.World.Find<Recorder>());
        test.Frames(1);
        Assert.Equal(["disable", "destroy"], component.Said[^2..]);

        // Destroying a loaded template must not spoil later loads: the next one has to yield a
        // living object.
        test.World.Content.Load<SceneObject>("Row")!.Destroy();
        Assert.True(test.World.Content.Load<SceneObject>("Row").Exists());
    }

    [Fact]
    public void Destroying_one_at_once_leaves_the_others_their_frame()
    {
        using var test = new TestWorld();
        var waits = new SceneObject("Waits").Add<Recorder>();
        var leaves = new SceneObject("Leaves").Add<Recorder>();
        var beside = leaves.Owner.Add<Recorder>();
        waits.Owner.Destroy();

        // Takes both components of its object at once, but must not hurry the farewell of Waits,
        // which is still pending.
        leaves.Owner.DestroyNow();

        Assert.Equal(["disable", "destroy"], leaves.Said[^2..]);
        Assert.Equal("destroy", beside.Said[^1]);
        Assert.DoesNotContain("destroy", waits.Said);
        test.Frames(1);
        Assert.Equal("destroy", waits.Said[^1]);
    }

    [Fact]
    public void A_call_ends_with_its_component_though_that_never_lived()
    {
        using var test = new TestWorld();
        var owner = new SceneObject("Sleeper");
        owner.SetActive(false);
        var sleeper = owner.Add<Recorder>();
        var calls = 0;
        // Two frames of 0.1 make two calls, the first after the delay and the second after the
        // interval. The owner is inactive, so the calls cannot rely on a creation hook to start or
        // on a farewell hook to stop.
        sleeper.CallLater(() => calls++, 0.1f, 0.1f);
        test.Frames(2, 0.1f);
        Assert.Equal(2, calls);

        owner.Destroy();
        test.Frames(5, 0.1f);

        Assert.Equal(2, calls);
    }

    [Fact]
    public void What_is_made_below_a_template_belongs_to_it()
    {
        using var test = new TestWorld(("Row.xml", "<Object name=\"Row\"/>"));
        var template = test.World.Content.Load<SceneObject>("Row")!;

        // A template's objects get no hooks, and what is put below it becomes part of it: Said
        // stays empty until a copy brings its own Recorder to life.
        var added = new SceneObject("Added", template.Transform).Add<Recorder>();
        test.Frames(1);

        Assert.Empty(added.Said);
        Assert.Equal(["create", "enable"], template.Copy().GetInChildren<Recorder>()!.Said);
        Assert.Throws<ArgumentException>(() => new SceneObject("Living").Transform.SetParent(template.Transform));
    }

    private sealed class Acting : Component
    {
        public Action? WhenDisabled;

        public static Action<Acting>? WhenCreated { get; set; }

        protected override void OnCreate() => WhenCreated?.Invoke(this);

        protected override void OnDisable()
        {
            // Taken out and cleared before the call, so a disable set off by the action itself
            // does not run it a second time.
            var act = WhenDisabled;
            WhenDisabled = null;
            act?.Invoke();
        }
    }
}
