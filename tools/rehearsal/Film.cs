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

    /// <summary>Frames between two moments: a third of a second.</summary>
    private const int Pause = 10;

    /// <param name="args">Of the whole program, which starts again where there is no screen.</param>
    /// <param name="level">Where they play.</param>
    /// <param name="picture">File of the first fighter's picture; the others are numbered.</param>
    /// <param name="seconds">How long they play before.</param>
    /// <param name="moments">0 shows everyone once; else one fighter for so many moments.</param>
    /// <param name="who">The fighter's number.</param>
    public static int Shoot(string[] args, string level, string picture, float seconds, int moments, int who)
    {
        if (VirtualScreen.IsNeeded)
            return VirtualScreen.RunAgain(args, Width, Height);
        using var window = new GameWindow(new WindowOptions { Title = "rehearsal", Width = Width, Height = Height, IsHidden = true });
        var rules = args.Contains("zombies") ? GameModes.Zombie : GameModes.Deathmatch;
        using var game = new RehearsalWorld(level, seed: 1, window, rules);
        var report = new MatchReport();
        Play(seconds);
        var eye = new SceneObject("Eye").Add<Camera>();
        eye.Owner.Add<CameraEffects>();
        // The player's own hands and gun hang in the air beside him.
        eye.layerMask &= ~game.World.Content.LayerMask("Overlay");
        var fighters = game.World.FindAll<Health>().ConvertAll(health => health.Transform);
        for (var i = 0; i < (moments > 0 ? moments : fighters.Count); i++)
        {
            // The first-person view comes back with each of the player's lives.
            foreach (var camera in game.World.FindAll<Camera>())
                if (camera != eye)
                    (camera.Enabled, camera.layerMask) = (false, 0);
            var fighter = fighters[moments > 0 ? who : i];
            LookOverShoulder(eye.Transform, fighter);
            Console.WriteLine($"{i,3} {fighter.Owner.Name,-16} health {fighter.Get<Health>()!.HealthValue,3:0} {fighter.Get<BehaviorTree>()?.RunningTask?.GetType().Name}");
            game.World.StartRoutine(Save(game.World, i == 0 ? picture : Path.ChangeExtension(picture, $".{i}.png")), FrameStage.FrameEnd);
            Play((moments > 0 ? Pause : 2) * RehearsalWorld.Frame);
        }
        return 0;

        void Play(float length)
        {
            for (var time = 0f; time < length - RehearsalWorld.Frame / 2; time += RehearsalWorld.Frame)
            {
                game.Step();
                // In a zombie match the player stands still, and the zombies come. His death would end it, and the reward's stage would stand in the town.
                var match = GameModeManager.CurrentGameMode!;
                if (rules == GameModes.Deathmatch)
                    Rehearsal.Attend(match, report);
                else if (match.GetOwnerPlayer()?.GetPhotonView()?.Get<Health>() is { } player)
                    player.Invincible = true;
            }
        }
    }

    private static void LookOverShoulder(Transform eye, Transform fighter)
    {
        var head = fighter.Position + new Vector3(0, 2, 0);
        var back = fighter.Right * 0.8f - fighter.Forward * 3.2f;
        var room = Physics.SphereCast(head, 0.2f, back, out var wall, back.Length(), World.Current.Content.LayerMask("Map", "Props")) ? wall.Distance : back.Length();
        eye.Position = head + Vector3.Normalize(back) * room;
        eye.LookAt(fighter.Position + new Vector3(0, 1.3f, 0) + fighter.Forward * 4);
    }

    private static IEnumerator Save(World world, string file)
    {
        yield return null;
        File.WriteAllBytes(file, world.Module<RenderModule>().TakePicture());
    }
}
