using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Match;

namespace Sixfold.Rehearsal;

/// <summary>Writes down what the player hears while a bot's tree steers the character.</summary>
internal static class Listening
{
    /// <summary>Short, or the shots of quick guns would stumble.</summary>
    private const float Frame = 1 / 60f;

    /// <param name="level">Where they play.</param>
    /// <param name="file">The recording. Beside it goes a list of all sounds with their time and strength.</param>
    /// <param name="seconds">How long.</param>
    /// <param name="zombies">Instead of bots.</param>
    public static void Record(string level, string file, float seconds, bool zombies)
    {
        using var game = new RehearsalWorld(level, seed: 1, rules: zombies ? GameModes.Zombie : GameModes.Deathmatch);
        var match = GameModeManager.CurrentGameMode!;
        var report = new MatchReport();
        using var recording = new SoundRecording(game.World, file);
        using var list = new StreamWriter(Path.ChangeExtension(file, ".txt"));
        var (time, isArmed) = (0f, false);
        game.World.Module<AudioModule>().Began += (clip, strength) => list.WriteLine($"{time:0.000} {strength:0.0000} {clip.Path}");
        for (; time < seconds; time += Frame)
        {
            game.World.Step(Frame);
            recording.Step();
            if (zombies)
                isArmed = isArmed || Defend(match);
            else
                Rehearsal.Attend(match, report);
        }
    }

    /// <summary>Lets the player fight zombies as well as somebody who has played for a while; false until he holds a gun.</summary>
    private static bool Defend(BaseGameMode match)
    {
        if (match.GetOwnerPlayer()?.GetPhotonView() is not { } view || view.Get<Inventory>()?.Held is null)
            return false;
        Autopilot.Steer(view.Owner, new Skill(0.4f, 3), Skill.AmongZombies);
        return true;
    }
}
