using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Data;
using Sixfold.Game.Match;

namespace Sixfold.Rehearsal;

/// <summary>Sends a scripted player into the zombies' levels, one after the other, to tell how hard they are.</summary>
internal static class Waves
{
    private const string Level = "BlueprintA";
    private const int Levels = 10;

    /// <summary>How many medkits the player has, as a new profile does, and the health below which one is used.</summary>
    private const int Medkits = 3;
    private const float Hurt = 45;
    private const float MedkitAmount = 50;

    /// <summary>Seconds after which a level is given up.</summary>
    private const float Longest = 400;

    /// <param name="matches">How many on each level. The player's gun is of the rank that players have by then.</param>
    /// <param name="skill">The player's.</param>
    public static void Print(int matches, Skill skill)
    {
        Console.WriteLine($"{skill}:");
        for (var level = 1; level <= Levels; level++)
        {
            var played = level;
            var results = Enumerable.Range(1, matches).AsParallel().AsOrdered().Select(seed => Play(played, seed, skill)).ToList();
            Console.WriteLine(
                $"level {level,2}: wins {(float)results.Count(result => result.HasWon) / matches:0%} with {results.Where(result => result.HasWon).Select(result => result.Health).DefaultIfEmpty().Average():0} health left; "
                + $"waves of {string.Join(", ", results[0].Waves.Select(seconds => $"{seconds:0}"))} s, {results.Average(result => result.Quiet):0.0} s between them");
        }
    }

    private static Result Play(int level, int seed, Skill skill)
    {
        using var game = new RehearsalWorld(Level, seed, rules: GameModes.Zombie, rank: level switch { < 4 => 1, < 7 => 3, _ => 8 }, enterRoom: options =>
        {
            // The map's next level depends on how many the player has won.
            World.Current.Content.Load<GrindSettings>("Settings/GrindSettings")!.PlayedMapsList.maps = [new PlayedMapDBItem { mapID = (int)options.Properties[RoomCodes.Level]!, playCount = level - 1 }];
            RehearsalWorld.PlayAlone(options);
        });
        var match = (ZombieGameMode)GameModeManager.CurrentGameMode!;
        game.Until(() => match.GetOwnerPlayer()?.GetPhotonView()?.Get<Inventory>()?.Held is not null);
        var player = match.GetOwnerPlayer()!.GetPhotonView()!.Owner;
        Autopilot.Steer(player, skill, Skill.AmongZombies);
        var health = player.Get<Health>()!;
        var waves = new List<float>();
        var (quiet, alone, nextMedkit) = (0f, 0f, 0f);
        var medkits = Medkits;
        for (var time = 0f; time < Longest && health.IsAlive(); time += RehearsalWorld.Frame)
        {
            game.Step();
            if (medkits > 0 && health.HealthValue < Hurt && time > nextMedkit)
            {
                health.Heal(MedkitAmount);
                (medkits, nextMedkit) = (medkits - 1, time + 2);
            }
            if (waves.Count <= match.CurrentWaveIndex)
                waves.Add(0);
            if (game.World.FindAll<ZombieController>().Exists(static zombie => zombie.Get<Health>()!.IsAlive()))
            {
                (waves[^1], quiet, alone) = (waves[^1] + RehearsalWorld.Frame, quiet + alone, 0);
                continue;
            }
            alone += RehearsalWorld.Frame;
            if (match.CurrentWaveIndex == match.TotalWavesCount - 1 && waves[^1] > 0 && alone > 1)
                return new Result(true, health.HealthValue, waves, quiet / Math.Max(waves.Count - 1, 1));
        }
        return new Result(false, 0, waves, quiet / Math.Max(waves.Count - 1, 1));
    }

    /// <param name="HasWon">The player has survived all waves.</param>
    /// <param name="Health">What the player had left.</param>
    /// <param name="Waves">Seconds that each of them took.</param>
    /// <param name="Quiet">Seconds between two of them.</param>
    private sealed record Result(bool HasWon, float Health, List<float> Waves, float Quiet);
}
