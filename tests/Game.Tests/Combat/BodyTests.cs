using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;

namespace Sixfold.Game.Tests.Combat;

public class BodyTests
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
}
