using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Core;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Tests.Combat;

public sealed class RangeTests
{
    [Fact]
    public void Boards_break_once_and_come_back_whole()
    {
        using var arena = new Arena();
        var template = arena.World.Content.Load<SceneObject>("Range/Board")!;
        var board = ObjectPool.Take(template, Vector3.Zero, Quaternion.Identity);
        var (health, piece) = (board.Get<ShootTargetHealth>()!, board.FindDeep("Piece1")!.Get<RigidBody>()!);
        var breaks = 0;
        board.Get<ShootTargetBehaviour>()!.OnDie += () => breaks++;

        health.Damage(24);
        Assert.Equal((0, true), (breaks, piece.IsKinematic));
        health.Damage(1);
        health.Damage(50);
        Assert.Equal((1, false), (breaks, piece.IsKinematic));
        arena.Step(0.5f);
        Assert.NotEqual(template.FindDeep("Piece1")!.Transform.LocalPosition, piece.Transform.LocalPosition);

        ObjectPool.Return(board);
        Assert.Same(board, ObjectPool.Take(template, Vector3.Zero, Quaternion.Identity));
        Assert.Equal((100, true), (health.HealthValue, piece.IsKinematic));
        Assert.Equal(template.FindDeep("Piece1")!.Transform.LocalPosition, piece.Transform.LocalPosition);
    }

    [Fact]
    public void Boards_are_hit_all_over_and_most_of_all_in_their_middle()
    {
        using var arena = new Arena();
        arena.World.Content.Load<SceneObject>("Range/Board")!.Copy();
        for (var x = -0.25f; x < 0.26f; x += 0.05f)
            for (var y = 1.09f; y < 1.6f; y += 0.05f)
                Assert.True(Physics.RayCast(new Vector3(x, y, 5), -Vector3.UnitZ, out _), $"{x} {y}");
    }

    [Fact]
    public void Practice_uses_up_nothing_that_was_bought()
    {
        using var game = new PlayerGame();
        game.GiveFirstItems();
        game.User.isBattleTutorialFinished = true;
        game.User.DoubleDamageShots = 5;
        game.World.LayViews();
        game.World.LoadScene("ShootingRange");
        game.Until(() => game.World.Find<VirtualControlsManager>() is { Locomotion: not null });
        var player = game.World.Find<VirtualControlsManager>()!.Character!;
        game.Until(() => player.Get<Inventory>()!.Held?.Action is ShootableWeapon { IsReady: true });
        var gun = (ShootableWeapon)player.Get<Inventory>()!.Held!.Action!;
        gun.UsePremiumShot = true;
        game.Until(() => player.Get<CharacterLocomotion>()!.GetAbility<Use>()!.Start());
        Assert.Equal((gun.ClipSize - 1, 5, float.PositiveInfinity), (gun.ClipCount, game.User.DoubleDamageShots, gun.Reserve));

        var carried = player.Get<UserInfoTraker>()!;
        var grenades = carried.GetGrenadeCount();
        Assert.True(grenades > 0);
        game.World.Find<UseGrenadeButton>()!.OnButtonClick();
        game.Until(() => game.World.Find<Grenade>() is not null);
        Assert.Equal(grenades, carried.GetGrenadeCount());
    }

    [Fact]
    public void Walls_keep_a_visitor_in_wherever_he_runs()
    {
        using var game = new PlayerGame();
        game.GiveFirstItems();
        game.User.isBattleTutorialFinished = true;
        game.World.LayViews();
        game.World.LoadScene("ShootingRange");
        game.Until(() => game.World.Find<VirtualControlsManager>() is { Locomotion: not null });
        game.World.Find("LoadingLogo")?.Destroy();
        var player = game.World.Find<VirtualControlsManager>()!.Locomotion!;
        var (played, start) = (game.World.Module<InputModule>().Played, player.Position);
        foreach (var keys in (Key[][])[[Key.S], [Key.S, Key.A], [Key.S, Key.D], [Key.W, Key.A], [Key.W, Key.D]])
        {
            player.Teleport(start, Quaternion.Identity);
            foreach (var key in keys)
                played.Down(key);
            for (var i = 0; i < 400; i++)
            {
                if (i % 40 == 0)
                    played.Strike(Key.Space);
                game.World.Step(1 / 50f);
                Assert.True(MathF.Abs(player.Position.X) < 10 && player.Position is { Y: > -0.1f, Z: > -20 and < 8 }, $"{string.Join('+', keys)} led to {player.Position}");
            }
            foreach (var key in keys)
                played.Up(key);
            game.World.Step(1 / 50f);
            Assert.True(Vector3.Distance(start, player.Position) > 5);
        }
    }

    [Fact]
    public void Who_leaves_while_the_range_still_opens_takes_nothing_of_it_along()
    {
        using var game = new PlayerGame();
        game.GiveFirstItems();
        game.User.isBattleTutorialFinished = true;
        game.World.LayViews();
        game.World.LoadScene("ShootingRange");
        game.Until(() => game.World.Find<LocalPlayer>() is { IsReady: false });
        App.Instance.Get<NetService>()!.LeaveRoom();
        game.Until(() => SceneIds.IsInLobby);

        // The next match uses the same character again.
        Network.Client.OfflineMode = true;
        game.Until(() => Network.Client.IsReadyToJoin);
        Network.Client.CreateRoom(new RoomOptions());
        game.Until(() => Network.Client.State == ClientState.InRoom);
        Network.Client.IsMessageQueueRunning = true;
        var player = Network.Create("Characters/Match/Player", Vector3.Zero, Quaternion.Identity)!;
        game.Until(() => player.Get<LocalPlayer>()!.IsReady);
        game.World.Step(0.5f);
        Assert.Null(player.Get<UserInfoTraker>()!.PlayerGameInfo);
        Assert.Null(game.World.Find<VirtualControlsManager>());
    }

    [Fact]
    public void Escape_leads_back_to_the_lobby()
    {
        using var game = new PlayerGame();
        game.GiveFirstItems();
        game.User.isBattleTutorialFinished = true;
        game.World.LayViews();
        game.World.LoadScene("ShootingRange");
        game.Until(() => game.World.Find<VirtualControlsManager>() is { Locomotion: not null });
        game.World.Find("LoadingLogo")?.Destroy();
        game.World.Step(0.5f);
        game.World.Module<InputModule>().Played.Strike(Key.Escape);
        game.Until(() => SceneIds.IsInLobby);
    }

    [Fact]
    public void Boards_ride_past_at_even_distances_without_end()
    {
        using var arena = new Arena();
        var track = arena.World.Content.Load<SceneObject>("Range/Track")!.Copy();
        arena.Step(0.1f);
        var lair = track.FindDeep("Targets")!.Transform;
        Assert.InRange(lair.ChildCount, 9, 10);

        arena.Step(12);
        var places = lair.Children.Select(target => target.Position.X).Order().ToList();
        Assert.InRange(places.Count, 9, 11);
        Assert.All(places.Zip(places.Skip(1)), pair => Assert.InRange(pair.Second - pair.First, 1.6f, 1.85f));
        Assert.All(lair.Children, target => Assert.Contains(target.Position.Z, (float[])[-6, -11, -16]));
    }
}
