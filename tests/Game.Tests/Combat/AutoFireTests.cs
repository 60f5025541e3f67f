using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Data;

namespace Sixfold.Game.Tests.Combat;

/// <summary>A rifle that takes half a second on its target before it fires, held by a player with automatic fire.</summary>
public sealed class AutoFireTests : IDisposable
{
    private readonly Arena arena = new();
    private readonly AutoFireWeapon trigger;
    private readonly CameraController camera;
    private readonly ShootableWeapon gun;
    private readonly int rounds;

    public AutoFireTests()
    {
        arena.User.isBattleTutorialFinished = true;
        DBManager.weaponTable.First(weapon => weapon.weaponName == "Heron").weaponUpgrades[0].delayBeforeFiring = 0.5f;
        GameSettings.Instance.IsAutoFireEnabled = true;
        var shooter = arena.Add(isPlayers: true, Vector3.Zero, 0, "Heron");
        gun = (ShootableWeapon)shooter.Get<Inventory>()!.Held!.Action!;
        rounds = gun.ClipRemaining;
        camera = arena.World.Content.Load<SceneObject>("Characters/Match/Camera")!.Copy().Get<CameraController>()!;
        camera.AttachCharacter(shooter);
        (camera.Pitch, trigger) = (-4, camera.Get<AutoFireWeapon>()!);
    }

    public void Dispose() => arena.Dispose();

    [Fact]
    public void It_fires_once_the_target_was_long_enough_in_the_sights()
    {
        var target = Add(1, -8);
        arena.Step(0.3f);
        Assert.Equal(0.6f, trigger.ChargePercent, 0.1f);

        // What was gained is lost at a third of the speed.
        target.Transform.Position = new Vector3(20, 0, 0);
        arena.Step(0.45f);
        Assert.Equal(0.3f, trigger.ChargePercent, 0.1f);
        Assert.Equal(rounds, gun.ClipRemaining);

        target.Transform.Position = new Vector3(0, 0, -8);
        arena.Step(0.45f);
        Assert.Equal(rounds - 1, gun.ClipRemaining);
    }

    [Fact]
    public void A_friend_in_the_way_holds_it()
    {
        Add(0, -5);
        Add(1, -8);
        arena.Step(1.5f);
        Assert.Equal((0, rounds), (trigger.ChargePercent, gun.ClipRemaining));

        // A held button asks for no target.
        trigger.ForceFire = true;
        arena.Step(0.6f);
        Assert.Equal(rounds - 1, gun.ClipRemaining);
    }

    private SceneObject Add(int team, float z)
    {
        var other = arena.Add(isPlayers: false, new Vector3(30, 0, z), team);
        arena.Step(0.3f);
        other.Transform.Position = new Vector3(0, 0, z);
        return other;
    }
}
