using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Players;

namespace Sixfold.Game.Tests.Combat;

[Collection(nameof(Alone))]
public sealed class PlayerCharacterTests(PatientServer server) : IClassFixture<PatientServer>
{
    [Fact]
    public void A_character_begins_its_next_match_as_new()
    {
        using var game = new HandsOn("Kestrel");
        var body = game.Player.Owner;
        game.Played.Down(Key.W).Down(Key.LeftShift).Press(MouseButton.Right);
        game.Play(0.3f);
        game.Player.GetAbility<Adrenaline>()!.InjectAdrenalin(60, influenceOnSpread: true);
        game.Camera.Turn(new Vector2(30, 20));
        Network.Destroy(body);
        game.Played.Up(Key.W).Up(Key.LeftShift);
        game.Step(0.1f);
        Assert.Null(game.Camera.Character);
        Assert.False(Input.IsPointerCaptured);
        Assert.False(game.Controls.Owner.IsActiveInHierarchy);

        // The pool hands the others out first.
        var end = Time.Now + 60;
        SceneObject again;
        do
        {
            again = Network.Create("Characters/Match/Player", Vector3.Zero, Quaternion.Identity)!.Owner;
            game.Step(0.2f);
        }
        while (again != body && again.Exists() && Network.Destroy(again) && Time.Now < end);
        Assert.Same(body, again);
        Assert.Equal(body, game.Camera.Character);
        Assert.DoesNotContain(game.Player.Abilities, ability => ability.IsActive);
        Assert.Equal((0, 0), (game.Camera.Pitch, game.Way(0.3f)));
        game.Played.Down(Key.W);
        game.Play(0.3f);
        Assert.InRange(game.Way(1), 3.7f, 3.9f);
        var landings = 0;
        NamedEvents.Register(body, CharacterEvents.Land, (float _) => { landings++; });
        game.Played.Strike(Key.Space);
        game.Play(1.5f);
        Assert.Equal(1, landings);
    }

    [Fact]
    public void Each_step_on_the_ground_counts_for_the_title()
    {
        using var game = new HandsOn("Kestrel");
        new SceneObject("Watcher").Add<BattleStatsWatcher>();
        var feet = game.Player.Get<CharacterFootEffects>()!;
        game.Played.Down(Key.W);
        game.Play();
        var way = game.Way(5);
        game.Played.Up(Key.W);
        game.Play(0.3f);
        App.Instance.Dispatch(NotificationType.OnGameResult);
        var steps = (int)MathF.Round(way / feet.stepLength);
        Assert.Contains(game.Lines, line => Enumerable.Range(steps - 1, 3).Any(count => line.Contains($"marathon</color>: False ({count}/")));
    }

    /// <summary>The other player sees the character walk evenly, look up and jump, with the body moving accordingly.</summary>
    [Fact]
    public void Others_see_a_player_walk_look_and_jump()
    {
        using var players = new OnlinePlayers(server);
        players.Together(game =>
        {
            var ground = new SceneObject("Ground") { Layer = game.World.Content.LayerOf("Map")!.Value };
            ground.Transform.Position = new Vector3(0, -0.5f, 0);
            ground.Add<BoxCollider>().Size = new Vector3(200, 1, 200);
        });
        players.EnterRoom("walk");
        players.First.Do(_ => Network.Create("Characters/Match/Player", Vector3.Zero, Quaternion.Identity));
        players.Until(game => game.World.Find<CharacterLocomotion>() is { LookSource: not null });
        players.First.Do(game =>
        {
            var own = game.World.Find<CharacterLocomotion>()!;
            own.Get<PlayerInput>()!.Enabled = false;
            own.Get<LocalLookSource>()!.Pitch = 30;
            own.InputVector = new Vector2(0, 1);
        });
        var places = new List<(float Way, double Time)>();
        players.Until(game =>
        {
            var seen = game.World.Find<CharacterLocomotion>()!;
            // The first metres go by while the delay of the line is still being learnt.
            if (!seen.IsControlledHere && -seen.Position.Z > 3)
                places.Add((-seen.Position.Z, Network.Client.Time));
            return -seen.Position.Z > 7;
        });
        // He walks on while a busy machine takes long for a frame.
        Assert.All(places.Zip(places.Skip(1)), pair => Assert.InRange(pair.Second.Way - pair.First.Way, -0.01, 0.4 + 4 * (pair.Second.Time - pair.First.Time)));
        players.Second.Do(game =>
        {
            var seen = game.World.Find<CharacterLocomotion>()!;
            Assert.Equal(30, seen.LookSource!.Pitch, 0.5f);
            var body = seen.Get<AnimatorMonitor>()!.body!;
            Assert.Equal(3.8f, body.GetFloat("Ahead"), 0.5f);
            Assert.Equal(30, body.GetFloat("VerAimAngle"), 0.5f);
        });
        players.First.Do(game => Assert.True(game.World.Find<CharacterLocomotion>()!.GetAbility<Jump>()!.Start()));
        var highest = 0f;
        var wasInAir = false;
        players.Until(game =>
        {
            var seen = game.World.Find<CharacterLocomotion>()!;
            if (seen.IsControlledHere)
                return true;
            highest = Math.Max(highest, seen.Position.Y);
            wasInAir |= !seen.Grounded;
            return wasInAir && seen.Grounded;
        });
        Assert.InRange(highest, 0.8f, 1.2f);
        Assert.Equal(1, players.Second.Do(game => game.World.Find<CharacterLocomotion>()!.Jumps));
    }
}
