using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Tests.Core;

namespace Sixfold.Game.Tests.People;

public class AimTests
{
    [Theory]
    [InlineData(1, 0, 0)]
    [InlineData(1, 45, 0)]
    [InlineData(2, -45, 0)]
    [InlineData(2, -65, 0)]
    [InlineData(2, 20, 1.63f)]
    [InlineData(3, -45, 0)]
    [InlineData(3, 45, 1.63f)]
    public void A_gun_points_where_its_bearer_looks(int hold, float angle, float speed)
    {
        using var game = new GameWorld();
        var animator = game.World.Content.Load<SceneObject>("Characters/People/Human")!.Copy().Get<Animator>()!;
        animator.SetInt("Hold", hold);
        animator.SetFloat("VerAimAngle", angle);
        animator.SetFloat("Speed", speed);
        animator.SetFloat("Ahead", speed);
        game.Frames(60);

        // A walk sways, so its mean counts.
        var aim = Vector3.Zero;
        for (var i = 0; i < 43; i++)
        {
            game.Frames(1);
            aim += animator.Bone("ItemRight")!.Forward / 43;
        }
        var wanted = Vector3.Transform(-Vector3.UnitZ, Angles.ToRotation(new Vector3(angle, 0, 0)));
        Assert.InRange(float.RadiansToDegrees(MathF.Acos(Vector3.Dot(Vector3.Normalize(aim), wanted))), 0, 5);
    }
}
