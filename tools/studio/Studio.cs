/*
 * Sets up light and cameras in the current world so that a thing or a whole scene fills the
 * picture. Frame and Overlook choose the bounds and the direction to look from, and both leave the
 * camera to Look, which asks Fit for the distance. That distance comes back to them because the
 * haze has to start relative to it. Stand goes its own way and places a camera exactly where it is
 * told. The light is looked up in the world, so one has to exist before these calls if haze and
 * shadows are to be adjusted.
 */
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

    /// <summary>Shows what a player would see from this place.</summary>
    public static Camera Stand(Vector3 eye, Vector3 look)
    {
        // Switches off the cameras that have no target, before the new one exists, so that it
        // stays on; cameras with a target go on working.
        foreach (var other in World.Current.FindAll<Camera>())
            if (other.target is null)
                other.Enabled = false;
        var camera = new SceneObject("Eye").Add<Camera>();
        camera.Owner.Add<CameraEffects>();
        camera.Transform.Position = eye;
        camera.Transform.LookAt(look);
        return camera;
    }

    /// <summary>Looks at the whole thing from its front, a little from above.</summary>
    public static void Frame(Bounds bounds, float turn, float aspect)
    {
        var distance = Look(bounds, new Vector3(0.62f, 0.42f, -1), turn, aspect);
        var size = Math.Max(0.01f, bounds.Radius);
        var ground = new SceneObject("Ground");
        var floor = ground.Add<ModelRenderer>();
        floor.castsShadow = false;
        floor.Model = Model.FromMesh(Shapes.Box(new Vector3(size * 100, size * 0.01f, size * 100)), new Material { BaseColor = new Color(0.72f, 0.7f, 0.68f), Roughness = 0.95f });
        // The centre lies half the box's thickness below the lowest point, 0.005 of 0.01 radius,
        // so the thing stands on the ground and does not sink into it.
        ground.Transform.Position = new Vector3(bounds.Center.X, bounds.Min.Y - size * 0.005f, bounds.Center.Z);
        if (World.Current.Find<SceneLight>() is { } light)
        {
            // The ground fades into the backdrop instead of ending in a line.
            (light.hazeStart, light.hazeDistance, light.hazeHeight) = (distance + size * 1.5f, size * 6, 1000);
        }
    }

    /// <summary>Looks down on a scene. What is far larger than the rest is backdrop: hills, a sea.</summary>
    public static void Overlook(List<Renderer> things, float turn, float aspect)
    {
        // The middle radius is hardly moved by a few huge things, as an average would be. Radii 1,
        // 2, 3, 4 and 500 give 3, so the limit is 36 and the 500 is left out of the framing,
        // though it is still drawn. The list must not be empty.
        var middle = things.Select(t => t.Bounds.Radius).Order().ElementAt(things.Count / 2);
        var bounds = default(Bounds);
        foreach (var thing in things)
            if (thing.Bounds.Radius <= middle * 12)
                bounds = bounds.With(thing.Bounds);
        var distance = Look(bounds, new Vector3(0.5f, 0.62f, 0.9f), turn, aspect);
        if (World.Current.Find<SceneLight>() is { } light)
            light.hazeStart = distance;
    }

    private static float Look(Bounds bounds, Vector3 from, float turn, float aspect)
    {
        var size = Math.Max(0.01f, bounds.Radius);
        var direction = Vector3.Transform(Vector3.Normalize(from), Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(turn)));
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Owner.Add<CameraEffects>();
        camera.fieldOfView = FieldOfView;
        // Only the rotation matters at first: Fit reads the camera's axes, not its place. The
        // later move runs along the same direction from the centre of the bounds, so the rotation
        // stays right.
        camera.Transform.Position = direction;
        camera.Transform.LookAt(Vector3.Zero);
        var distance = Fit(bounds, camera.Transform, aspect);
        (camera.near, camera.far) = (Math.Max(0.01f, distance - size * 4), distance + size * 60);
        camera.Transform.Position = bounds.Center + direction * distance;
        if (World.Current.Find<SceneLight>() is { } light)
            light.shadowDistance = distance + size * 2;
        return distance;
    }

    /// <summary>How far away every corner is inside the picture, with a margin.</summary>
    private static float Fit(Bounds bounds, Transform camera, float aspect)
    {
        // Half the picture's height at distance 1, reduced to 86 percent for the margin: tan 16°
        // is about 0.287, which leaves 0.247.
        var up = MathF.Tan(float.DegreesToRadians(FieldOfView) / 2) * 0.86f;
        var distance = 0f;
        for (var i = 0; i < 8; i++)
        {
            var corner = (new Vector3(i & 1, (i >> 1) & 1, (i >> 2) & 1) - new Vector3(0.5f)) * bounds.Size;
            var ahead = Vector3.Dot(corner, camera.Forward);
            var aside = Math.Max(Math.Abs(Vector3.Dot(corner, camera.Up)) / up, Math.Abs(Vector3.Dot(corner, camera.Right)) / (up * aspect));
            // A corner nearer to the camera than the centre has a negative ahead and needs more
            // distance. For a cube of side 1 seen straight on, 0.5 / 0.247 + 0.5 gives about 2.53.
            distance = Math.Max(distance, aside - ahead);
        }
        return distance;
    }
}
