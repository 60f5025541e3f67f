using System.Diagnostics;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Bench;

/// <summary>
/// Every level of matches with six fighters in clothes and costumes, at the lowest options, seen from all its spawn points in turn: the median
/// frame on a machine without a graphics card with eight cores, which must leave room for sixty a second. Needs a display; a virtual one serves.
/// </summary>
public sealed class LevelFigures : IFigure
{
    private const int Tours = 3;

    /// <summary>Sixty frames a second.</summary>
    private const double Milliseconds = 16.6;

    /// <summary>The same machine is a tenth slower at some hours than at others.</summary>
    private const double MostRatio = 1.1;

    private static readonly string[] People = ["Human", "Raider", "Guard", "Beekeeper", "Diver", "Astronaut"];

    public string Name => "levels";

    public IEnumerable<Measure> Run()
    {
        // Another program disturbs one tour, hardly all. The first ones also wait for the compiler, so each goes through all levels.
        var tours = Enumerable.Range(0, Tours).Select(static _ => SceneIds.MapNames.Select(Visit).ToArray()).ToList();
        return SceneIds.MapNames.Select((level, i) =>
            new Measure($"level {level}: median frame at the lowest options", tours.Min(tour => tour[i]), Milliseconds, "ms", MostRatio));
    }

    private static double Visit(string level)
    {
        using var window = new GameWindow(new WindowOptions { Title = "bench", IsHidden = true });
        using var world = new World(new WorldOptions { IsHeadless = false });
        world.LoadScene(level);
        window.Step(world, 1 / 60f);
        window.Step(world, 1 / 60f);
        var options = world.Module<RenderModule>().Options;
        (options.ShaderDetail, options.EffectDetail, options.TextureDetail, options.ModelDetail) = (Detail.Lowest, Detail.Lowest, Detail.Lowest, Detail.Lowest);
        (options.HasLiveLight, options.RenderScale) = (false, 0.5f);

        foreach (var other in world.FindAll<Camera>())
            other.Owner.SetActive(false);
        var camera = new SceneObject("Eye").Add<Camera>();
        camera.Owner.Add<CameraEffects>();
        var fighters = People.Select(name => world.Content.Load<SceneObject>("Characters/People/" + name)!.Copy()).ToList();
        return Tour(window, world, camera.Transform, fighters, world.FindAll<SpawnPoint>());
    }

    private static double Tour(GameWindow window, World world, Transform eye, List<SceneObject> fighters, List<SpawnPoint> points)
    {
        var frames = new List<double>();
        foreach (var point in points)
        {
            var place = point.Transform;
            eye.SetPlace(place.Position + new Vector3(0, 1.6f, 0), place.Rotation);
            for (var i = 0; i < fighters.Count; i++)
                fighters[i].Transform.Position = place.ToWorld(new Vector3(i * 1.2f - 3, 0, -5 - i % 3 * 2));
            for (var i = 0; i < 12; i++)
            {
                var clock = Stopwatch.StartNew();
                window.Step(world, 1 / 60f);
                if (i > 1)
                    frames.Add(clock.Elapsed.TotalMilliseconds);
            }
        }
        frames.Sort();
        return frames[frames.Count / 2];
    }
}
