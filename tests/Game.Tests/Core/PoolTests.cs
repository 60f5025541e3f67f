using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Tests.Core;

public sealed class PoolTests
{
    [Fact]
    [Provokes("Torn.")]
    public void Every_use_starts_anew_with_the_templates_values()
    {
        using var game = PoolWorld.Make();
        var pool = game.Pool();
        for (var use = 1; use <= 2; use++)
        {
            var thing = pool.Take();
            thing.SetActive(true);
            game.Frames(3);
            var walker = thing.Get<Walker>()!;
            Assert.Equal(100, walker.health);
            // What breaks at the end of a life must not reach into the next.
            walker.health = -3;
            walker.Diary.Clear();

            App.Instance.Dispatch(NotificationType.LanguageChanged);
            Assert.Equal(["language"], walker.Diary);

            var frames = walker.Frames;
            game.Frames(2);
            walker.Enabled = false;
            game.Frames(2);
            walker.Enabled = true;
            game.Frames(3);
            Assert.Equal(frames + 5, walker.Frames);
            walker.Enabled = false;

            pool.Destroy(thing);
            frames = walker.Frames;
            App.Instance.Dispatch(NotificationType.LanguageChanged);
            game.Frames(2);
            Assert.Equal(("end", frames, false), (walker.Diary[^1], walker.Frames, thing.IsActive));
        }
    }

    [Fact]
    public void What_comes_back_at_once_never_starts()
    {
        using var game = PoolWorld.Make();
        var pool = game.Pool();
        var thing = pool.Take();
        thing.SetActive(true);
        game.Frames(1);
        pool.Destroy(thing);
        var again = pool.Take();
        again.SetActive(true);

        game.Frames(1);
        Assert.DoesNotContain("start", again.Get<Walker>()!.Diary);
        game.Frames(2);
        Assert.Same(thing, again);
        Assert.Single(again.Get<Walker>()!.Diary, "start");
    }

    [Fact]
    public void Waiting_objects_stand_apart_and_the_oldest_goes_first()
    {
        using var game = PoolWorld.Make();
        var pool = game.Pool();
        SceneObject[] things = [pool.Take(), pool.Take(), pool.Take()];
        foreach (var thing in things)
            pool.Destroy(thing);
        pool.Destroy(things[0]);

        Assert.Equal([5, 10, 15], things.Select(t => t.Transform.Position.X));
        Assert.Same(things[0], pool.Take());
        Assert.Same(things[1], pool.Take());
    }

    [Fact]
    public void Worn_objects_are_replaced_and_the_other_variant_takes_their_place()
    {
        using var game = PoolWorld.Make(count: 2, reuse: 2);
        var pool = game.Pool();
        game.Frames(40);
        Assert.Equal(2, Waiting(game).Count);

        var worn = pool.Take();
        pool.Destroy(worn);
        var fresh = pool.Take();
        pool.Destroy(fresh);
        Assert.Same(worn, pool.Take());
        pool.Destroy(worn);
        PhotonPool.StaticReinitPool();
        game.Frames(40);
        Assert.True(worn.IsDestroyed);
        Assert.False(fresh.IsDestroyed);
        Assert.Equal(2, Waiting(game).Count);

        PhotonPool.StaticUseSimpleCharacters(true);
        game.Frames(40);
        Assert.All(Waiting(game), waiting => Assert.Null(waiting.Get<Walker>()));
        Assert.Equal(2, Waiting(game).Count);
    }

    [Theory]
    [InlineData(5, 5)]
    [InlineData(-8, 1)]
    public void Whoever_falls_out_of_the_level_returns_to_his_start(float start, float back)
    {
        using var game = PoolWorld.Make();
        new SceneObject("Floor").Add<LowerLevelPoint>();
        var thing = game.Pool().Take(at: new Vector3(2, start, 2));
        thing.SetActive(true);
        thing.Transform.Position = new Vector3(0, -1.2f, 0);
        game.Frames(1);
        Assert.Equal(new Vector3(2, back, 2), thing.Transform.Position);
    }

    private static List<PoolableObjectAddon> Waiting(GameWorld game) => game.World.FindAll<PoolableObjectAddon>(evenInactive: true);
}
