using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Shot;

/// <summary>Light, ground and a camera for things that bring none.</summary>
internal static class Studio
{
    private const float FieldOfView = 32;

    public static void Light()
    {
        var sun = new SceneObject("Sun");
        sun.Add<SceneLight>().hazeDistance = 0;
        sun.Transform.LookAt(new Vector3(0.75f, -0.85f, 0.62f));
    }

    /// <summary>Looks at the whole thing from its front, a little from above.</summary>
    public static void Frame(Bounds bounds, float turn, float aspect)
    {
        var size = Math.Max(0.01f, bounds.Radius);
        var direction = Vector3.Transform(Vector3.Normalize(new Vector3(0.62f, 0.42f, -1)), Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(turn)));
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Owner.Add<CameraEffects>();
        camera.fieldOfView = FieldOfView;
        var half = MathF.Atan(MathF.Tan(float.DegreesToRadians(FieldOfView) / 2) * Math.Min(1, aspect));
        var distance = size * 1.04f / MathF.Sin(half);
        (camera.near, camera.far) = (Math.Max(0.01f, distance - size * 4), distance + size * 60);
        camera.Transform.Position = bounds.Center + direction * distance;
        camera.Transform.LookAt(bounds.Center);

        var ground = new SceneObject("Ground");
        var floor = ground.Add<ModelRenderer>();
        floor.castsShadow = false;
        floor.Model = Model.FromMesh(Shapes.Box(new Vector3(size * 100, size * 0.01f, size * 100)), new Material { BaseColor = new Color(0.72f, 0.7f, 0.68f), Roughness = 0.95f });
        ground.Transform.Position = new Vector3(bounds.Center.X, bounds.Min.Y - size * 0.005f, bounds.Center.Z);
        if (World.Current.Find<SceneLight>() is { } light)
        {
            // The ground fades into the backdrop instead of ending in a line.
            (light.shadowDistance, light.hazeStart, light.hazeDistance) = (distance + size * 2, distance + size * 1.5f, size * 6);
            light.hazeHeight = 1000;
        }
    }
}
