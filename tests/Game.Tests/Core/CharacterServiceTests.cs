using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Tests.Core;

public sealed class CharacterServiceTests
{
    private static readonly NamedEvent<Action<int, SceneObject?>> Death = new("OnDeath");
    private static readonly NamedEvent<Action<int, SceneObject?>> Respawn = new("OnRespawn");

    private readonly List<string> heard = [];

    [Fact]
    [Provokes("Ends only this call.")]
    public void Named_events_reach_the_objects_listeners_in_order()
    {
        using var world = new World();
        var (one, other) = (new SceneObject(), new SceneObject());
        NamedEvents.Register(one, Death, First);
        NamedEvents.Register(one, Death, Second);
        NamedEvents.Register(one, Death, First);
        NamedEvents.Register(other, Death, Second);
        NamedEvents.Register(NamedEvents.Global, Death, Second);
        NamedEvents.Unregister(one, Respawn, First);

        one.SetActive(false);
        NamedEvents.Execute(one, Death, 5, one);
        Assert.Equal(["first 5"], heard);
        NamedEvents.Execute(NamedEvents.Global, Death, 6, null);
        Assert.Equal(["first 5", "second 6"], heard);

        // The first took the second away while the event was under way.
        void First(int amount, SceneObject? from)
        {
            heard.Add($"first {amount}");
            NamedEvents.Unregister(one, Death, Second);
            throw new InvalidOperationException("Ends only this call.");
        }

        void Second(int amount, SceneObject? from) => heard.Add($"second {amount}");
    }

    [Fact]
    public void Effects_end_by_themselves_and_are_used_again()
    {
        using var world = new World();
        var template = new SceneObject("Flash");
        var effect = EffectSpawner.Play(template, Vector3.One, Quaternion.Identity, seconds: 1)!;
        world.Step(0.5f);
        ObjectPool.Return(effect);
        Assert.Same(effect, EffectSpawner.Play(template, Vector3.Zero, Quaternion.Identity, seconds: 1));

        // The first use was to end now; it must not end the second.
        world.Step(0.7f);
        Assert.True(effect.IsActive);
        world.Step(0.5f);
        Assert.False(effect.IsActive);
        ObjectPool.Return(effect);
        Assert.False(effect.IsDestroyed);
    }

    [Fact]
    public void Effects_keep_their_size_wherever_they_were_before()
    {
        using var world = new World();
        var (template, giant) = (new SceneObject("Flash"), new SceneObject("Giant"));
        giant.Transform.LocalScale = new Vector3(2);
        var effect = ObjectPool.Take(template, Vector3.One, Quaternion.Identity, giant.Transform);
        var size = effect.Transform.WorldScale;
        for (var i = 0; i < 2; i++)
        {
            ObjectPool.Return(effect);
            Assert.Same(effect, ObjectPool.Take(template, Vector3.One, Quaternion.Identity));
            Assert.Equal((Vector3.One, Vector3.One), (effect.Transform.WorldScale, effect.Transform.Position));
            ObjectPool.Return(effect);
            Assert.Same(effect, ObjectPool.Take(template, Vector3.One, Quaternion.Identity, giant.Transform));
            Assert.Equal((size, Vector3.One), (effect.Transform.WorldScale, effect.Transform.Position));
        }
    }

    [Fact]
    public void Nobody_comes_into_the_level_where_another_stands()
    {
        using var world = new World(new WorldOptions { ContentFolders = [.. ContentFolder.FindAll()] });
        for (var i = 0; i < 3; i++)
        {
            var point = new SceneObject().Add<SpawnPoint>();
            point.Grouping = i / 2;
            point.Transform.SetPlace(new Vector3(4 * i, 0, 0), Angles.ToRotation(new Vector3(0, 90, 0)));
        }
        new SceneObject("Ground").Add<BoxCollider>().Size = new Vector3(50, 0.1f, 50);

        var taken = new List<SceneObject>();
        while (SpawnPoint.TryGetPlacement(null, 0, out var position, out var rotation))
        {
            Assert.Equal(-1, Vector3.Transform(-Vector3.UnitZ, rotation).X, 3);
            var body = new SceneObject("Character") { Layer = world.Content.LayerOf("Character")!.Value };
            body.Add<CapsuleCollider>();
            body.Transform.Position = position + Vector3.UnitY;
            taken.Add(body);
        }
        Assert.Equal([0, 4], taken.Select(body => body.Transform.Position.X).Order());
        Assert.True(SpawnPoint.TryGetPlacement(taken[0], 0, out var own, out _));
        Assert.Equal(taken[0].Transform.Position.X, own.X);
        Assert.True(SpawnPoint.TryGetPlacement(null, 1, out _, out _));
    }

    [Fact]
    public void Who_comes_back_appears_where_no_foe_sees_him()
    {
        using var world = new World(new WorldOptions { ContentFolders = [.. ContentFolder.FindAll()] });
        for (var i = 0; i < 4; i++)
            new SceneObject().Add<SpawnPoint>().Transform.Position = new Vector3(20 * i, 0, 0);
        var wall = new SceneObject("Wall") { Layer = world.Content.LayerOf("Map")!.Value };
        wall.Transform.Position = new Vector3(30, 1.5f, 0);
        wall.Add<BoxCollider>().Size = new Vector3(0.2f, 3, 20);
        var someone = new SceneObject("Character");

        // Of the two behind the wall, one has a foe beside it.
        Assert.All(Enumerable.Range(0, 10), _ => Assert.Equal(60, PlaceBeside(new(5, 0, 3), new(38, 0, 1))));
        Assert.Equal(0, PlaceBeside(new(24, 0, 0), new(35, 0, 0), new(50, 0, 0)));
        // Rather near behind a wall than far off in plain view.
        wall.Copy(null).Transform.Position = new Vector3(50, 1.5f, 0);
        Assert.Equal(40, PlaceBeside(new(28, 0, 0), new(75, 0, 0)));
        // With foes at all of them, the other team's side is the quiet one.
        var other = new SceneObject().Add<SpawnPoint>();
        (other.Grouping, other.Transform.Position) = (1, new Vector3(100, 0, 0));
        wall.Copy(null).Transform.Position = new Vector3(90, 1.5f, 0);
        Assert.Equal(100, PlaceBeside(new(5, 0, 0), new(45, 0, 0), new(65, 0, 0)));

        float PlaceBeside(params Vector3[] foes) => SpawnPoint.TryGetPlacement(someone, 0, out var place, out _, foes) ? place.X : -1;
    }

    [Fact]
    public void Zombies_come_unseen_even_if_that_takes_a_moment_longer()
    {
        using var world = new World(new WorldOptions { ContentFolders = [.. ContentFolder.FindAll()] });
        foreach (var (wave, x) in ((int, float)[])[(2, 0), (2, 40), (3, 0)])
        {
            var point = new SceneObject().Add<SpawnPoint>();
            (point.Grouping, point.Transform.Position) = (wave, new Vector3(x, 0, 0));
        }
        var wall = new SceneObject("Wall") { Layer = world.Content.LayerOf("Map")!.Value };
        wall.Transform.Position = new Vector3(30, 1.5f, 0);
        wall.Add<BoxCollider>().Size = new Vector3(0.2f, 3, 20);

        Assert.Equal(40, Find(wave: 2));
        // The third wave has no such place of its own.
        Assert.Equal(40, Find(wave: 3));
        var other = new SceneObject("Zombie") { Layer = world.Content.LayerOf("Character")!.Value };
        other.Add<CapsuleCollider>();
        other.Transform.Position = new Vector3(40, 1, 0);
        Assert.Null(Find(wave: 2));
        wall.Destroy();
        Assert.Equal(0, Find(wave: 2));

        static float? Find(int wave) => SpawnPoint.TryGetPlacement(null, wave, out var place, out _, new Vector3(20, 0, 0)) ? place.X : null;
    }

    [Fact]
    public void States_lend_values_and_give_them_back()
    {
        using var game = new GameWorld(("Lens.xml", """
            <Object name="Lens">
              <Lens zoom="60"><states>
                <ObjectState name="Aim"><values><ObjectStateValue member="zoom" value="40"/><ObjectStateValue member="offset" value="0 1 0"/></values></ObjectState>
                <ObjectState name="AimX4"><values><ObjectStateValue member="zoom" value="15"/></values></ObjectState>
              </states></Lens>
            </Object>
            """)).Start();
        var lens = game.World.Content.Load<Lens>("Lens")!.Copy();

        StateBehavior.SetState(lens.Owner, "AimX4", true);
        StateBehavior.SetState(lens.Owner, "Aim", true);
        Assert.Equal((15, Vector3.UnitY), (lens.zoom, lens.offset));
        StateBehavior.SetState(lens.Owner, "AimX4", false);
        Assert.Equal(40, lens.zoom);
        StateBehavior.SetState(lens.Owner, "Aim", false);
        Assert.Equal((60, Vector3.Zero), (lens.zoom, lens.offset));
    }

    /// <summary>The boxes of the windmill hide the farther place, but not the windmill.</summary>
    [Fact]
    public void Who_comes_back_is_hidden_by_what_is_seen()
    {
        using var world = new World();
        Put("Windmill", new Vector3(-2.4f, 0, -6));
        Put("Shed", new Vector3(5, 0, 0));
        Vector3[] places = [new(0, 0, -12), new(10, 0, 0)];
        foreach (var place in places)
            new SceneObject("Place").Add<SpawnPoint>().Transform.Position = place;
        world.Step(0.02f);
        Assert.True(Physics.LineCast(new Vector3(0, 1.6f, 0), places[0] + new Vector3(0, 1.6f, 0), out _));
        Assert.True(SpawnPoint.TryGetPlacement(new SceneObject("Fighter"), 0, out var position, out _, Vector3.Zero));
        Assert.Equal(places[1], position);

        void Put(string piece, Vector3 at) => world.Content.Load<SceneObject>($"Kit/Farm/{piece}")!.Copy().Transform.Position = at;
    }
}
