namespace Sixfold.Engine.Tests;

public sealed class SceneTests
{
    private static readonly (string, string)[] Scenes =
    [
        ("Scenes/A.xml", "<Scene><Object name=\"Of A\"><Recorder friend=\"#Other\"/></Object><Object name=\"Other\"><Recorder/></Object></Scene>"),
        ("Scenes/B.xml", "<Scene><Object name=\"Of B\"><Recorder/></Object></Scene>"),
        ("Scenes/C.xml", "<Scene><Object name=\"Of C\"/></Scene>"),
    ];

    [Fact]
    public void A_scene_held_back_lets_others_pass()
    {
        using var test = new TestWorld(Scenes);
        var held = test.World.AddScene("B");
        held.AllowActivation = false;
        test.Frames(2);

        test.World.LoadScene("A");
        test.World.LoadScene("C");
        test.Frames(3);

        Assert.Equal(["C"], test.World.Scenes.Select(s => s.Name));
        Assert.False(held.IsDone);
        held.AllowActivation = true;
        test.Frames(1);
        Assert.Equal(["C", "B"], test.World.Scenes.Select(s => s.Name));
    }

    [Fact]
    public void A_scene_that_nobody_can_let_in_any_more_is_forgotten()
    {
        using var test = new TestWorld(Scenes);
        var given = HoldBack(test.World);
        test.Frames(2);
        GC.Collect();
        test.Frames(1);
        Assert.False(given.TryGetTarget(out _));

        [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
        static WeakReference<SceneLoading> HoldBack(World world)
        {
            var held = world.AddScene("B");
            held.AllowActivation = false;
            return new WeakReference<SceneLoading>(held);
        }
    }

    [Fact]
    public void A_scene_that_was_let_in_comes_also_when_nobody_thinks_of_it_any_more()
    {
        using var test = new TestWorld(Scenes);
        LetIn(test);
        GC.Collect();
        test.Frames(1);
        Assert.Contains("B", test.World.Scenes.Select(s => s.Name));

        [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
        static void LetIn(TestWorld test)
        {
            var held = test.World.AddScene("B");
            held.AllowActivation = false;
            test.Frames(2);
            held.AllowActivation = true;
        }
    }

    [Fact]
    public void A_scene_in_place_of_all_others_is_there_in_the_next_frame()
    {
        using var test = new TestWorld(Scenes);
        using var world = new World(test.World.Options with { LoadsInBackground = true });
        foreach (var name in new[] { "A", "B", "A" })
        {
            world.LoadScene(name);
            world.Step(0.02f);
            Assert.Equal(name, world.ActiveScene.Name);
        }
    }

    [Fact]
    public void A_scene_asked_for_again_before_it_came_comes_once()
    {
        using var test = new TestWorld(Scenes);
        var first = test.World.LoadScene("A");
        var second = test.World.LoadScene("A");
        test.Frames(1);
        Assert.True(first.IsDone && second.IsDone);
        var scene = test.World.ActiveScene;
        test.Frames(2);
        Assert.Same(scene, test.World.ActiveScene);

        // Another one in between makes it a new wish, and so does one that is held back.
        test.World.LoadScene("A").AllowActivation = false;
        test.World.LoadScene("A");
        test.World.LoadScene("B");
        test.World.LoadScene("A");
        test.Frames(3);
        Assert.Equal("A", test.World.ActiveScene.Name);
        Assert.NotSame(scene, test.World.ActiveScene);
    }

    [Fact]
    public void Roots_of_a_scene_find_each_other()
    {
        using var test = new TestWorld(Scenes);
        test.World.LoadScene("A");
        test.Frames(1);
        Assert.Equal("Other", test.World.Find("Of A")!.Get<Recorder>()!.friend!.Owner.Name);
    }

    [Fact]
    public void What_the_last_hooks_of_a_scene_make_ends_with_it()
    {
        using var test = new TestWorld(Scenes);
        test.World.LoadScene("A");
        test.Frames(1);
        var parting = new SceneObject("Parting").Add<Parting>();
        var before = new SceneObject("Stays");
        test.World.Keep(before);

        test.World.LoadScene("B");
        test.Frames(2);

        Assert.False(parting.Spark.Exists());
        Assert.Equal("destroy", parting.Spark!.Said[^1]);
        Assert.True(before.Exists());
    }

    [Fact]
    public void What_was_there_before_the_first_scene_ends_with_it()
    {
        using var test = new TestWorld(Scenes);
        var early = new SceneObject("Early");
        test.World.LoadScene("A");
        test.Frames(1);
        Assert.Equal("A", early.Scene?.Name);
        test.World.LoadScene("B");
        test.Frames(1);
        Assert.False(early.Exists());
    }

    [Fact]
    [Provokes("Touchy refuses")]
    public void A_scene_that_breaks_while_it_is_built_leaves_the_running_one()
    {
        using var test = new TestWorld([.. Scenes, ("Scenes/Torn.xml", "<Scene><Object>\n<Touchy Size=\"-1\"/></Object></Scene>")]);
        test.World.LoadScene("A");
        test.Frames(1);
        var loading = test.World.LoadScene("Torn");
        test.Frames(2);
        Assert.True(loading.IsDone);
        Assert.Null(loading.Scene);
        Assert.Equal("A", test.World.ActiveScene.Name);
        Assert.Contains(test.Errors, e => e.Contains("Torn.xml:2") && e.Contains("a size is above 0"));
    }

    private sealed class Parting : Component
    {
        public Recorder? Spark { get; private set; }

        protected override void OnDestroy() => Spark = new SceneObject("Spark").Add<Recorder>();
    }
}

/// <summary>A component whose setter refuses.</summary>
public sealed class Touchy : Component
{
    [Authored]
    public int Size
    {
        get => 1;
        set
        {
            if (value <= 0)
                throw new ArgumentOutOfRangeException(nameof(value), value, "a size is above 0.");
        }
    }
}
