using System.Collections;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Match;
using Sixfold.Shot;

namespace Sixfold.Rehearsal;

/// <summary>Takes pictures of a match, over the shoulders of those who fight.</summary>
internal static class Film
{
    private const int Width = 960;
    private const int Height = 540;

    /// <param name="args">Of the whole program, which starts again where there is no screen.</param>
    /// <param name="level">Where they play.</param>
    /// <param name="picture">File of the first fighter's picture; the others are numbered.</param>
    /// <param name="seconds">How long they play before.</param>
    public static int Shoot(string[] args, string level, string picture, float seconds)
    {
        if (VirtualScreen.IsNeeded)
            return VirtualScreen.RunAgain(args, Width, Height);
        using var window = new GameWindow(new WindowOptions { Title = "rehearsal", Width = Width, Height = Height, IsHidden = true });
        var rules = args.Contains("zombies") ? GameModes.Zombie : GameModes.Deathmatch;
        using var game = new RehearsalWorld(level, seed: 1, window, rules);
        var match = GameModeManager.CurrentGameMode!;
        var report = new MatchReport();
        for (var time = 0f; time < seconds; time += RehearsalWorld.Frame)
        {
            game.Step();
            // Zombies come to whoever stands still.
            if (rules == GameModes.Deathmatch)
                Rehearsal.Attend(match, report);
        }
        foreach (var camera in game.World.FindAll<Camera>())
            camera.Enabled = false;
        var eye = new SceneObject("Eye").Add<Camera>();
        eye.Owner.Add<CameraEffects>();
        var number = 0;
        foreach (var fighter in game.World.FindAll<Health>().ConvertAll(health => health.Transform))
        {
            var head = fighter.Position + new Vector3(0, 2, 0);
            var back = fighter.Right * 0.8f - fighter.Forward * 3.2f;
            var room = Physics.SphereCast(head, 0.2f, back, out var wall, back.Length(), game.World.Content.LayerMask("Map", "Props")) ? wall.Distance : back.Length();
            eye.Transform.Position = head + Vector3.Normalize(back) * room;
            eye.Transform.LookAt(fighter.Position + new Vector3(0, 1.3f, 0) + fighter.Forward * 4);
            game.World.StartRoutine(Save(game.World, number == 0 ? picture : Path.ChangeExtension(picture, $".{number}.png")), FrameStage.FrameEnd);
            number++;
            game.Step();
            game.Step();
        }
        return 0;
    }

    private static IEnumerator Save(World world, string file)
    {
        yield return null;
        File.WriteAllBytes(file, world.Module<RenderModule>().TakePicture());
    }
}
