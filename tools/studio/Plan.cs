using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Shot;

/// <summary>
/// A level seen from straight above, north up, without haze. Team 0 comes in at the blue arrows, team 1 at the red ones, zombies
/// at the violet ones; bots look for a fight at the amber squares. Thin white lines lie ten metres apart.
/// </summary>
internal static class Plan
{
    /// <summary>Above every roof, below the camera.</summary>
    private const float Height = 60;

    private const float Step = 10;

    public static void Draw(float width)
    {
        var world = World.Current;
        var camera = Studio.Stand(new Vector3(0, Height + 20, 0), Vector3.Zero);
        camera.Transform.Rotation = Angles.ToRotation(new Vector3(-90, 0, 0));
        (camera.orthographicSize, camera.far) = (width / 2 / camera.Aspect, Height + 40);
        if (world.Find<SceneLight>() is { } light)
            (light.hazeDistance, light.shadowDistance) = (0, 200);

        // A ceiling that lets the light through lets the eye through as well.
        foreach (var ceiling in world.FindAll<ModelRenderer>().FindAll(r => !r.castsShadow && r.Bounds.Min.Y > 5))
            ceiling.Enabled = false;

        for (var at = -MathF.Floor(width / 2 / Step) * Step; at <= width / 2; at += Step)
        {
            Mark(new Vector3(at, Height, 0), Quaternion.Identity, new Vector3(0.05f, 0.02f, width), Color.White);
            Mark(new Vector3(0, Height, at), Quaternion.Identity, new Vector3(width, 0.02f, 0.05f), Color.White);
        }
        foreach (var point in world.FindAll<SpawnPoint>())
        {
            var color = point.Grouping switch { 0 => new Color(0.15f, 0.45f, 1), 1 => new Color(1, 0.15f, 0.1f), _ => new Color(0.75f, 0.3f, 1) };
            var (place, turn) = (Raised(point.Transform), point.Transform.Rotation);
            Mark(place, turn, new Vector3(0.7f, 0.1f, 0.7f), color);
            Mark(place + Vector3.Transform(new Vector3(0, 0, -0.9f), turn), turn, new Vector3(0.16f, 0.1f, 1.2f), color);
        }
        foreach (var zone in world.FindAll<Transform>())
            if (zone.Owner.Tag == "BattleZone")
                Mark(Raised(zone), Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 4), new Vector3(1.1f, 0.1f, 1.1f), new Color(1, 0.7f, 0.1f));
    }

    private static Vector3 Raised(Transform thing) => thing.Position with { Y = Height + 1 };

    private static void Mark(Vector3 place, Quaternion turn, Vector3 size, Color color)
    {
        var mark = new SceneObject("Mark");
        var renderer = mark.Add<ModelRenderer>();
        renderer.castsShadow = false;
        renderer.Model = Model.FromMesh(Shapes.Box(size), new Material { BaseColor = Color.Black, Glow = color, GlowStrength = 1 });
        (mark.Transform.Position, mark.Transform.Rotation) = (place, turn);
    }
}
