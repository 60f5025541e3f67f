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
        Assert.Same(screen, test.World.Content.Load<Recorder>("/Screen"));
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
    [InlineData("<Object><Recorder onChange=\"OnNothing\"/></Object>", 1, "no component class has a public method OnNothing")]
    [InlineData("<Object><Recorder place=\"1 2\"/></Object>", 1, "expected 3 numbers")]
    [InlineData("<Object><Recorder part=\"Not/There\"/></Object>", 1, "at \"Not/There\"")]
    [InlineData("<Object>\n<Use template=\"Broken\"/></Object>", 1, "uses itself")]
    [InlineData("<Object", 1, "")]
    public void A_broken_file_names_itself_and_its_line(string text, int line, string says)
    {
        using var test = new TestWorld(("Broken.xml", text));
        var error = Assert.Throws<ContentException>(() => test.World.Content.Load<SceneObject>("Broken"));
        Assert.Contains($"Broken.xml:{line}", error.Message);
        Assert.Contains(says, error.Message);
    }

    [Fact]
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

    [Fact]
    public void Preferences_survive_a_torn_file()
    {
        var path = Path.Combine(Directory.CreateTempSubdirectory("sixfold").FullName, "preferences.json");
        var first = new Preferences(path);
        first.SetInt("Quality Level", 3);
        first.SetFloat("Look", 0.5f);
        first.Save();
        first.SetString("Language", "DE");
        first.Save();
        File.WriteAllText(path, "{\"Lang");

        var second = new Preferences(path);

        Assert.True(second.WasDamaged);
        Assert.Equal((3, 0.5f, "EN"), (second.GetInt("Quality Level"), second.GetFloat("Look"), second.GetString("Language", "EN")));
        Assert.Equal("none", second.GetString("Quality Level", "none"));
        Directory.Delete(Path.GetDirectoryName(path)!, recursive: true);
    }
}
