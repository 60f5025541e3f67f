using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;

namespace Sixfold.Game.Tests.Combat;

public sealed class BodyTests
{
    [Theory]
    [InlineData(0, 1)]
    [InlineData(1, 1)]
    [InlineData(-1, 0)]
    [InlineData(-1, -1)]
    public void Who_runs_leaves_his_feet_where_they_step_and_keeps_his_gun_ahead(float right, float ahead)
    {
        using var arena = new Arena();
        var fighter = arena.Add(isPlayers: false, Vector3.Zero, 1, "Kestrel");
        var body = fighter.Get<AnimatorMonitor>()!.body!;
        fighter.Get<CharacterLocomotion>()!.InputVector = new Vector2(right, ahead);
        arena.Step(1);

        Transform[] feet = [body.Bone("LeftToes")!, body.Bone("RightToes")!];
        var slides = new List<float>();
        var gunStrays = 0f;
        for (var i = 0; i < 120; i++)
        {
            var lower = feet.MinBy(foot => foot.Position.Y)!;
            var before = lower.Position;
            arena.World.Step(arena.Frame);
            slides.Add((lower.Position - before).Length() / arena.Frame);
            gunStrays = Math.Max(gunStrays, float.RadiansToDegrees(MathF.Acos(Vector3.Dot(body.Bone("ItemRight")!.Forward, -Vector3.UnitZ))));
        }
        slides.Sort();

        Assert.InRange(slides[slides.Count / 2], 0, 1);
        Assert.InRange(gunStrays, 0, 6);
    }

    [Theory]
    [InlineData(-8, 0, "DieBack")]
    [InlineData(8, 0, "Die")]
    [InlineData(-8, 1, "Die")]
    public void A_shot_throws_him_away_from_who_fired_unless_he_runs(float killersPlace, float ahead, string fall)
    {
        using var arena = new Arena();
        var killer = arena.Add(isPlayers: false, new Vector3(0, 0, killersPlace), 0, "Kestrel");
        var fighter = arena.Add(isPlayers: false, Vector3.Zero, 1, "Kestrel", "Finch");
        var gun = fighter.Get<Inventory>()!.Held!;
        fighter.Get<CharacterLocomotion>()!.InputVector = new Vector2(0, ahead);
        arena.Step(0.5f);
        var health = fighter.Get<CharacterHealth>()!;
        health.TimeInvincibleAfterSpawn = 0;
        health.Damage(1000, fighter.Transform.Position, Vector3.UnitZ, 1, killer);
        arena.Step(0.2f);

        Assert.Equal(fall, fighter.Get<AnimatorMonitor>()!.body!.CurrentState());
        Assert.True(gun.thirdPersonObject!.IsActive);
    }
}
