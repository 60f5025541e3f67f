using System.Numerics;

namespace Sixfold.Engine.Tests;

public sealed class ContentTests
{
    private const string Button = """
        <Object name="Button" rect="center 200 88">
          <Recorder label="plain"/>
          <Object name="Label"><Recorder label="text"/></Object>
          <Object name="Inside" slot="true"/>
        </Object>
        """;

    [Fact]
    public void A_template_is_used_with_values_of_its_own()
    {
        using var test = new TestWorld(("Ui/Button.xml", Button), ("Screen.xml", """
            <Object name="Screen" rect="fill">
              <Recorder rewards="" numbers="1 2.5 3" curve="0 0, 1 1" tint="#FF0000" place="1 2 3" friend="#Play/Label">
                <rewards>
                  <Reward item="Case" count="2" icon="#Play"/>
                  <Item item="Gold" count="500"/>
                </rewards>
              </Recorder>
              <Use template="Ui\Button" name="Play" rect="bottom 300 88 0 40" label="play" Label.label="Play now" onChange="OnNumber">
                <Object name="Badge"/>
              </Use>
            </Object>
            """));
        var screen = test.World.Content.Load<Recorder>("Screen")!;
        var play = screen.Owner.Transform.Find("Play")!.Owner;

        Assert.Equal("play", play.Get<Recorder>()!.label);
        Assert.Equal("Play now", ((Recorder)screen.friend!).label);
        Assert.NotNull(play.Transform.Find("Inside/Badge"));
        Assert.Equal(new Vector2(300, 88), ((RectTransform)play.Transform).Size);
        Assert.Equal([("Case", 2), ("Gold", 500)], screen.rewards.Select(r => (r.item, r.count)));
        Assert.Same(play, screen.rewards[0].icon);
        Assert.Equal([1, 2.5f, 3], screen.numbers);
        Assert.Equal(new Vector3(1, 2, 3), screen.place);
        Assert.Equal("plain", test.World.Content.Load<Recorder>("Ui/Button")!.label);
        Assert.Same(screen, test.World.Content.Load<Recorder>("/screen"));
        Assert.Null(test.World.Content.Load<SceneObject>("Nowhere"));

        var copy = screen.Copy();
        Assert.NotSame(screen.rewards[0], copy.rewards[0]);
        Assert.Same(copy.Owner.Transform.Find("Play")!.Owner, copy.rewards[0].icon);
        var button = copy.Owner.Transform.Find("Play")!.Owner.Get<Recorder>()!;
        button.onChange.Invoke(3);
        Assert.Equal("number 3", button.Said[^1]);
    }

    [Theory]
    [InlineData("<Object><Missing/></Object>", 1, "no component class Missing")]
    [InlineData("<Object>\n<Recorder wrong=\"1\"/></Object>", 2, "no field wrong")]
    [InlineData("<Object>\n\n<Recorder friend=\"#Nobody\"/></Object>", 3, "no part \"#Nobody\"")]
    [InlineData("<Object><Recorder friend=\"#Icon\"/>\n<Object name=\"A\"><Object name=\"Icon\"/></Object><Object name=\"B\"><Object name=\"Icon\"/></Object></Object>", 1, "several parts \"Icon\"")]
    [InlineData("<Object><Recorder onChange=\"OnNothing\"/></Object>", 1, "no component class has a public method OnNothing")]
    [InlineData("<Object>\n<Recorder onChange=\"OnElsewhere\"/></Object>", 2, "has a public method OnElsewhere")]
    [InlineData("<Object>\n<Twin/></Object>", 2, "have one name")]
    [InlineData("<Object><Recorder place=\"1 2\"/></Object>", 1, "expected 3 numbers")]
    [InlineData("<Object><Recorder part=\"Not/There\"/></Object>", 1, "at \"Not/There\"")]
    [InlineData("<Object>\n<Use template=\"Broken\"/></Object>", 1, "uses itself")]
    [InlineData("<Object>\n<Label/></Object>", 2, "a Label needs a rectangle")]
    [InlineData("<Object>\n<Object label=\"lost\"/></Object>", 2, "has no label")]
    [InlineData("<Object><Recorder day=\"Monday Tuesday\"/></Object>", 1, "expected one of")]
    [InlineData("<Object><Recorder><rewards>\n<Reward count=\"many\"/></rewards></Recorder></Object>", 2, "expected a whole number")]
    [InlineData("<Object", 1, "")]
    public void A_broken_file_names_itself_and_its_line(string text, int line, string says)
    {
        using var test = new TestWorld(("Broken.xml", text));
        var error = Assert.Throws<ContentException>(() => test.World.Content.Load<SceneObject>("Broken"));
        Assert.Contains($"Broken.xml:{line}", error.Message);
        Assert.Contains(says, error.Message);
    }

    [Fact]
    public void Templates_that_name_each_other_know_all_their_references()
    {
        using var test = new TestWorld(
            ("Card.xml", "<Object name=\"Card\"><Recorder part=\"Dialog\" parts=\"Dialog\" onChange=\"OnNumber(4)\"/></Object>"),
            ("Dialog.xml", "<Object name=\"Dialog\"><Use template=\"Card\"/></Object>"));
        var card = test.World.Content.Load<Recorder>("Card")!;
        var inside = test.World.Content.Load<SceneObject>("Dialog")!.GetInChildren<Recorder>()!;
        Assert.Same(card.part, inside.part);
        Assert.Equal(["Dialog"], inside.parts.Select(p => p.Name));
        var living = inside.Copy();
        living.onChange.Invoke(1);
        Assert.Equal("number 4", living.Said[^1]);
    }

    [Fact]
    public void A_name_means_what_the_file_wrote_before_what_its_templates_hold()
    {
        using var test = new TestWorld(
            ("Row.xml", "<Object name=\"Row\"><Object name=\"Deep\"><Object name=\"Icon\"/></Object><Object name=\"Icon\"/></Object>"),
            ("Screen.xml", """
                <Object name="Screen">
                  <Recorder part="#Icon" parts="#First/Icon #Second/Deep/Icon"/>
                  <Use template="Row" name="First"/>
                  <Use template="Row" name="Second"/>
                  <Object name="Page"><Object name="Middle"><Object name="Icon"/></Object></Object>
                </Object>
                """));
        var screen = test.World.Content.Load<Recorder>("Screen")!;
        Assert.Equal(["Middle", "First", "Deep"], screen.parts.Prepend(screen.part!).Select(icon => icon.Transform.Parent!.Owner.Name));
    }

    [Fact]
    public void Parts_of_used_parts_take_values_children_and_references()
    {
        using var test = new TestWorld(
            ("Panel.xml", """
                <Object name="Panel">
                  <Object name="Head"><Recorder label="head" friend="#Panel/Foot"/></Object>
                  <Object name="Body" slot="true"/>
                  <Object name="Foot"><Recorder label="foot"/></Object>
                </Object>
                """),
            ("Dialog.xml", """
                <Object name="Dialog">
                  <Use template="Panel" name="Upper" Head.label="upper"><Object name="Text"/></Use>
                  <Use template="Panel" name="Lower"/>
                </Object>
                """),
            ("Screen.xml", """
                <Object name="Screen">
                  <Use template="Dialog" name="Ask" Lower.Head.label="deep">
                    <At name="Upper/Head" active="false"><Recorder numbers="1 2" part="#Answer"/><Object name="Extra"/></At>
                    <At name="Lower"><At name="Foot" label="lowest"/></At>
                    <Object name="Own"/>
                  </Use>
                  <Object name="Answer"/>
                </Object>
                """));
        var ask = test.World.Content.Load<SceneObject>("Screen")!.Copy().Transform.Find("Ask")!;
        var upper = ask.Find("Upper/Head")!.Get<Recorder>()!;
        var lower = ask.Find("Lower/Head")!.Get<Recorder>()!;

        Assert.Equal(("upper", "deep", "lowest"), (upper.label, lower.label, ((Recorder)lower.friend!).label));
        Assert.Equal([1, 2], upper.numbers);
        Assert.Equal("Answer", upper.part!.Name);
        Assert.Same(ask.Find("Upper/Foot"), upper.friend!.Transform);
        Assert.Empty(upper.Said);
        Assert.NotNull(ask.Find("Upper/Head/Extra"));
        Assert.NotNull(ask.Find("Upper/Body/Text"));
        Assert.NotNull(ask.Find("Own"));
    }

    [Fact]
    public void A_layer_holds_for_all_below_that_names_none()
    {
        using var test = new TestWorld(
            ("Layers.txt", "Default\nHands\nMap"),
            ("Glove.xml", """<Object name="Glove"><Object name="Thumb"/></Object>"""),
            ("Arms.xml", """<Use template="Glove" name="Arms" layer="Hands"><Use template="Glove"/><Object name="Table" layer="Map"/></Use>"""),
            ("Player.xml", """<Object layer="Map"><Use template="Arms"/></Object>"""));
        var arms = test.World.Content.Load<SceneObject>("Player")!.Copy().Transform.Find("Arms")!.Owner;
        int[] Layers() => [.. arms.GetAllInChildren<Transform>().Select(part => part.Owner.Layer)];

        Assert.Equal([1, 1, 1, 1, 2], Layers());
        arms.MoveToLayer(0);
        Assert.Equal([0, 0, 0, 0, 2], Layers());
    }

    [Theory]
    [Provokes("no component class Missing")]
    [InlineData(false)]
    [InlineData(true)]
    public void A_broken_file_asked_for_later_is_reported_and_gives_none(bool inBackground)
    {
        using var test = new TestWorld(
            ("Bad.xml", "<Object><Use template=\"Good\"/><Missing/></Object>"),
            ("Good.xml", "<Object name=\"Good\"><Holder text=\"A\"/></Object>"),
            ("A.txt", "a"),
            ("Scenes/Hall.xml", "<Scene><Use template=\"Good\"/></Scene>"));
        using var world = new World(test.World.Options with { LoadsInBackground = inBackground });
        var bad = world.Content.LoadLater<SceneObject>("Bad");
        var good = world.Content.LoadLater<Holder>("Good");
        var scene = world.LoadScene("Hall");
        var isOver = false;
        world.StartRoutine(Steps());
        Assert.True(SpinWait.SpinUntil(() =>
        {
            world.Step(0.02f);
            return isOver;
        }, 120_000));
        Assert.Equal((null, 1f, "a"), (bad.Asset, bad.Progress, good.Asset?.text?.Text));
        Assert.Same(good.Asset!.text, world.Find<Holder>()!.text);
        Assert.Contains(test.Errors, e => e.Contains("Bad.xml:1"));

        System.Collections.IEnumerator Steps()
        {
            yield return bad;
            yield return good;
            yield return scene;
            isOver = true;
        }
    }

    [Fact]
    public void What_nothing_refers_to_is_let_go()
    {
        using var test = new TestWorld(("A.txt", "a"), ("B.txt", "b"), ("Row.xml", "<Object name=\"Row\"><Holder text=\"B\"/></Object>"));
        var content = test.World.Content;
        var (free, held) = Load();
        var row = content.Load<SceneObject>("Row")!.Copy();

        content.UnloadUnused();

        Assert.False(free.IsAlive);
        Assert.Same(held.Target, row.Get<Holder>()!.text);
        Assert.Same(held.Target, content.Load<TextAsset>("B"));
        Assert.Equal("a", content.Load<TextAsset>("A")!.Text);

        [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
        (WeakReference, WeakReference) Load() => (new(content.Load<TextAsset>("A")), new(content.Load<TextAsset>("B")));
    }

    [Fact]
    public void Worlds_on_two_threads_know_nothing_of_each_other()
    {
        var files = new[]
        {
            ("Scenes/Hall.xml", "<Scene><Use template=\"Row\"/><Use template=\"Row\"/></Scene>"),
            ("Row.xml", "<Object name=\"Row\"><Recorder day=\"Monday\" onChange=\"OnNumber\"/><Holder text=\"A\"/></Object>"),
            ("A.txt", "a"),
        };
        Parallel.For(0, 8, _ =>
        {
            using var test = new TestWorld(files);
            for (var round = 0; round < 10; round++)
            {
                test.World.LoadScene("Hall");
                test.Frames(3);
                var rows = test.World.FindAll<Recorder>();
                Assert.Equal(2, rows.Count);
                rows[0].Copy().onChange.Invoke(round);
                Assert.Equal($"number {round}", test.World.FindAll<Recorder>()[^1].Said[^1]);
                Assert.All(rows, r => Assert.Same(test.World, r.World));
            }
        });
    }

    [Fact]
    [Provokes("no component class Missing")]
    public void Scenes_come_whole_beside_others_and_held_back()
    {
        using var test = new TestWorld(
            ("Scenes/Order.txt", "First\nThe Second\n"),
            ("Scenes/First.xml", "<Scene><Object name=\"A\"><Recorder/></Object></Scene>"),
            ("Scenes/The Second.xml", "<Scene><Object name=\"B\"/></Scene>"),
            ("Scenes/Torn.xml", "<Scene><Object><Missing/></Object></Scene>"));
        var world = test.World;
        var keeper = new SceneObject("Keeper");
        var held = new SceneObject("Held", keeper.Transform);
        world.Keep(held);
        world.LoadScene(0);
        Assert.Null(world.Find("A"));
        test.Frames(1);
        var first = world.Find<Recorder>()!;
        Assert.Equal(["create", "enable", "first", "frame"], first.Said);

        var loading = world.AddScene(1);
        loading.AllowActivation = false;
        test.Frames(3);
        Assert.Equal((0.9f, false), (loading.Progress, loading.IsDone));
        loading.AllowActivation = true;
        test.Frames(1);
        Assert.Equal(("First", 1f), (world.ActiveScene.Name, loading.Progress));
        Assert.NotNull(world.Find("B"));
        var late = new SceneObject("Made later");

        world.LoadScene("Torn");
        test.Frames(1);
        Assert.Equal("First", world.ActiveScene.Name);
        Assert.Contains(test.Errors, e => e.Contains("Torn.xml:1"));

        world.UnloadScene(world.Scenes[0]);
        Assert.Equal("The Second", world.ActiveScene.Name);
        Assert.Equal("destroy", first.Said[^1]);
        Assert.True(held.Exists());
        Assert.True(late.Exists());
    }

    public sealed class Holder : Component
    {
        public TextAsset? text;
    }

    private static class One
    {
        public sealed class Twin : Component
        {
            public void OnElsewhere() { }
        }
    }

    private static class Other
    {
        public sealed class Twin : Component;
    }
}
