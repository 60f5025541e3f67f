using System.Numerics;

namespace Sixfold.Engine.Tests;

/// <summary>Quick building of solid things for tests.</summary>
internal static class Solids
{
    public static SceneObject Box(Vector3 center, Vector3 size, Vector3 angles = default, int layer = 0)
    {
        var box = new SceneObject("Box") { Layer = layer };
        box.Transform.LocalPosition = center;
        box.Transform.LocalAngles = angles;
        box.Add<BoxCollider>().Size = size;
        return box;
    }

    public static SceneObject Floor(float size = 40) => Box(new Vector3(0, -0.5f, 0), new Vector3(size, 1, size));

    public static RigidBody Ball(Vector3 center, float radius = 0.25f)
    {
        var ball = new SceneObject("Ball");
        ball.Transform.LocalPosition = center;
        ball.Add<SphereCollider>().Radius = radius;
        return ball.Add<RigidBody>();
    }

    public static CharacterMover Walker(Vector3 feet)
    {
        var walker = new SceneObject("Walker");
        walker.Transform.LocalPosition = feet;
        return walker.Add<CharacterMover>();
    }
}
