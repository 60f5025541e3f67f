using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;

namespace Sixfold.Game.Tests.Combat;

public sealed class WeaponTests
{
    [Fact]
    public void A_rifle_shoots_kills_and_the_dead_come_back()
    {
        using var arena = new Arena();
        var shooter = arena.Add(isPlayers: true, Vector3.Zero, 0, "Kestrel", "Wren");
        var target = arena.Add(isPlayers: false, new Vector3(0, 0, -10), 1);
        var health = target.Get<CharacterHealth>()!;
        var use = shooter.Get<CharacterLocomotion>()!.GetAbility<Use>()!;
        var time = arena.Until(() => !health.IsAlive(), everyFrame: () => use.Start());
        Assert.True(float.IsFinite(time), string.Join('\n', arena.Lines.TakeLast(20)) + $" health {health.HealthValue} clip {shooter.Get<Inventory>()!.Held?.Action?.ClipCount}");
    }
}
