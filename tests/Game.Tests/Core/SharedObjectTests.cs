using System.Diagnostics;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Tests.Players;
using Sixfold.Online.Rooms;
using Sixfold.Server.Tests;

namespace Sixfold.Game.Tests.Core;

[Collection(nameof(Alone))]
public sealed class SharedObjectTests(PatientServer server) : IClassFixture<PatientServer>
{
    [Fact]
    [Provokes("LeaveScene")]
    public void An_object_of_another_game_comes_from_the_pool_and_goes_with_it()
    {
        const float speed = 3;
        using var game = PoolWorld.Make(count: 2);
        game.EnterRoom(server, "first");
        using var other = new GameThread<GameWorld>(() => PoolWorld.Make());
        other.Do(own =>
        {
            own.EnterRoom(server, "first", isNew: false);
            // On the other side the walker needs some frames to come to life; it must hear these all the same.
            var made = Network.Create(PoolWorld.Walker, Vector3.Zero, Quaternion.Identity, 5)!;
            made.Call("Hit", CallTarget.Others, 30);
            Assert.Throws<ArgumentException>(() => made.Call("Secret", CallTarget.Others));
            Assert.Throws<ArgumentException>(() => made.Call("Hit", CallTarget.Others, "hard"));
            Network.Client.Call(made.RoomView!, "Secret", CallTarget.Others);
        });

        var last = Stopwatch.GetTimestamp();
        Walker? walker = null;
        game.Until(null, () => (walker = game.World.Find<Walker>()) is { Diary.Count: > 2 }, () => Lead());
        Assert.Equal(["start", $"hit by {walker!.View!.Player!.ActorNumber}, injected True", "routine"], walker.Diary);
        Assert.Equal(70, walker.health);
        Assert.Equal([5], walker.View.InstantiationData);
        Assert.False(walker.View.IsMine);

        // The copy must follow without leaps, however long a frame takes on a busy machine.
        var places = new List<(float X, float Seconds)>();
        var speeds = new List<float>();
        game.Until(null, () => places.Count > 0 && places[^1].X > places[0].X + speed, () =>
        {
            places.Add((walker.Transform.Position.X, Lead()));
            speeds.Add(walker.Get<CharacterMover>()!.LedVelocity!.Value.X);
        });
        Assert.All(places.Zip(places.Skip(1)), pair => Assert.InRange(pair.Second.X - pair.First.X, -0.001f, 0.3f + 2 * speed * Math.Max(pair.First.Seconds, pair.Second.Seconds)));
        Assert.True(places.DistinctBy(place => place.X).Count() > places.Count / 2, $"{places.Count} frames show few places.");
        Assert.Equal(-1, walker.Transform.Forward.X, 2);
        Assert.Equal(speed, speeds.Order().ElementAt(speeds.Count / 2), 1f);

        other.Do(_ => Network.Client.Disconnect());
        game.Until(null, () => !walker.Owner.IsActive, () => Lead());
        Assert.Equal("end", walker.Diary[^1]);
        Assert.Equal((100, 0), (walker.health, walker.View.ViewID));

        // The seconds since the last time.
        float Lead() => other.Do(own =>
        {
            var seconds = (float)Stopwatch.GetElapsedTime(last).TotalSeconds;
            last = Stopwatch.GetTimestamp();
            own.World.Step(seconds);
            if (own.World.Find<Walker>() is { } led)
                led.Transform.SetPlace(led.Transform.Position + new Vector3(speed * seconds, 0, 0), Angles.ToRotation(new Vector3(0, 90, 0)));
            return seconds;
        });
    }

    [Fact]
    [Provokes("Secret/Loader")]
    public void Own_objects_answer_at_once_and_belong_to_their_player()
    {
        using var game = PoolWorld.Make();
        game.EnterRoom(server, "alone");

        var mine = Network.Create(PoolWorld.Walker, Vector3.Zero, Quaternion.Identity)!;
        game.Frames(3);
        Assert.Equal(["start", "routine"], mine.Get<Walker>()!.Diary);
        mine.Call("Hit", CallTarget.All, 10);
        Assert.Equal(90, mine.Get<Walker>()!.health);
        Assert.Equal((true, true), (mine.IsMine, mine.IsOwnedByLocalPlayer));

        var bot = Network.CreateRoomObject("Characters/Plain", Vector3.Zero, Quaternion.Identity)!;
        Assert.Equal((true, false), (bot.IsMine, bot.IsOwnedByLocalPlayer));
        Assert.Same(bot, Network.FindView(bot.ViewID));

        Assert.True(Network.Destroy(bot.Owner));
        Assert.True(bot.IsDestroyed);

        // One that goes with its scene hears nothing more, though the room still knows it.
        var walker = mine.Get<Walker>()!;
        mine.Owner.Destroy();
        mine.Call("Hit", CallTarget.All, 10);
        Assert.Equal(90, walker.health);
        Assert.Null(Network.FindView(mine.ViewID));
        Assert.Null(Network.Create("Secret/Loader", Vector3.Zero, Quaternion.Identity));
    }

    [Fact]
    public void Nobody_slides_to_where_he_comes_back_to_life()
    {
        using var game = PoolWorld.Make();
        game.EnterRoom(server, "respawn");
        var body = Network.Create(PoolWorld.Walker, Vector3.Zero, Quaternion.Identity)!.Owner;
        using var other = new RoomPlayer(server, "watcher").Connect().Join("respawn");

        var places = new List<float>();
        game.Until(other, () => places.Count > 0, Look);
        body.SetActive(false);
        body.Transform.Position = new Vector3(40, 0, 0);
        body.SetActive(true);
        game.Until(other, () => places[^1] > 39.9f, Look);
        Assert.DoesNotContain(places, x => x is > 0.1f and < 39.9f);

        void Look()
        {
            if (other.Items is [{ View: { } view }] && other.Client.TryGetMovement(view, out var state))
                places.Add(state.Position.X);
        }
    }

    [Fact]
    public void Objects_of_a_scene_hear_calls_that_came_before_it()
    {
        using var game = PoolWorld.Make();
        var asleep = new SceneObject().Add<RoomListener>();
        asleep.Enabled = false;
        game.EnterRoom(server, "scene");
        Assert.True(asleep.HasJoined);

        using var other = new RoomPlayer(server, "early").Connect().Join("scene");
        var door = other.Client.AddSceneView(7, new RoomPlayer.Item(other));
        other.Client.Call(door, "Open", CallTarget.Others, 2);
        game.Until(other, () => game.World.Clock.FrameCount % 50 == 0);

        var level = game.World.Content.Load<Door>("Door")!.Copy();
        game.Until(other, () => level.Width == 2);
        // It is a thing of the scene, so only the master speaks for it.
        other.Client.Call(door, "Lock", CallTarget.Others);
        object?[] record = ["Ann", 1, null];
        other.Client.Call(door, "Write", CallTarget.Others, record);
        game.Until(other, () => level.Record.Length > 0);
        Assert.Equal(["Ann", 1, null, 2], level.Record);
        Assert.False(level.IsLocked);
        level.Owner.Destroy();
        game.Frames(1);
        Assert.Null(Network.FindView(7));
    }
}
