using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Tests.Core;

namespace Sixfold.Game.Tests.Combat;

public sealed class TreeTests
{
    private const string Guard = """
        <Tree>
          <Variables Foe="" Nerve="2"/>
          <Repeat>
            <Selector>
              <Sequence>
                <Sees who="#Foe"/>
                <Delay min="#Nerve"/>
                <Note text="fire"/>
              </Sequence>
              <Note text="walk" steps="3"/>
            </Selector>
          </Repeat>
        </Tree>
        """;

    [Fact]
    public void A_step_goes_on_where_the_last_one_ended()
    {
        using var world = new GameWorld(("Trees/Guard.xml", Guard));
        var tree = Make(world, "Trees/Guard");
        Note.Diary.Clear();

        tree.Step(1);
        tree.Step(1);
        Assert.IsType<Note>(tree.RunningTask);
        Assert.True(tree.SetVariable("Foe", tree.Owner));
        tree.Step(1);
        Assert.Equal(["walk starts", "walk ends"], Note.Diary);

        tree.Step(1);
        Assert.IsType<Delay>(tree.RunningTask);
        tree.Step(1);
        Assert.Equal("fire ends", Note.Diary[^1]);
    }

    [Fact]
    public void A_stopped_tree_begins_at_its_root_and_a_pause_only_holds_it()
    {
        using var world = new GameWorld(("Trees/Guard.xml", Guard));
        var tree = Make(world, "Trees/Guard");
        Note.Diary.Clear();
        tree.Enabled = true;
        world.Frames(1);
        world.World.Module<BehaviorManager>().IsEnabled = false;
        world.Frames(10);
        Assert.Equal(["walk starts"], Note.Diary);

        world.World.Module<BehaviorManager>().IsEnabled = true;
        tree.Enabled = false;
        Assert.Equal(["walk starts", "walk ends"], Note.Diary);
        tree.Enabled = true;
        world.Frames(1);
        Assert.True(tree.IsRunning);
        Assert.Equal("walk starts", Note.Diary[^1]);
    }

    [Theory]
    [InlineData("<Tree><Jump/></Tree>", "there is no task Jump")]
    [InlineData("<Tree><Note txt='a'/></Tree>", "has no field txt")]
    [InlineData("<Tree><Note steps='many'/></Tree>", "expected a whole number")]
    [InlineData("<Tree><Sees who='#Foe'/></Tree>", "no variable Foe")]
    [InlineData("<Tree><Variables Foe=''/><Note/></Tree>", "no task uses the variable Foe")]
    [InlineData("<Tree><Variables Foe=''/><Sequence><Sees who='#Foe'/><Delay min='#Foe'/></Sequence></Tree>", "another kind of value")]
    [InlineData("<Tree><Repeat><Note/><Note/></Repeat></Tree>", "Repeat can't hold 2 tasks")]
    public void A_mistake_is_told_with_its_line(string text, string message)
    {
        using var world = new GameWorld(("Trees/Wrong.xml", text));
        var error = Assert.Throws<ContentException>(() => world.World.Content.Load<TreePlan>("Trees/Wrong"));
        Assert.Contains(message, error.Message);
        Assert.Contains("Wrong.xml:1:", error.Message);
    }

    /// <summary>Steps only by hand until it is switched on.</summary>
    private static BehaviorTree Make(GameWorld world, string path)
    {
        var tree = new SceneObject("Guard").Add<BehaviorTree>();
        tree.Enabled = false;
        tree.Tree = world.World.Content.Load<TreePlan>(path);
        tree.StartBehavior();
        return tree;
    }

    public sealed class Sees : TreeTask
    {
        public SharedVariable<SceneObject?> who = new();

        protected override TreeStatus OnUpdate() => who.Value is null ? TreeStatus.Failure : TreeStatus.Success;
    }

    public sealed class Note : TreeTask
    {
        public string text = "";
        public int steps = 1;

        private int left;

        public static List<string> Diary { get; } = [];

        protected override void OnStart()
        {
            left = steps;
            Diary.Add($"{text} starts");
        }

        protected override TreeStatus OnUpdate() => --left > 0 ? TreeStatus.Running : TreeStatus.Success;

        protected override void OnEnd() => Diary.Add($"{text} ends");
    }
}
