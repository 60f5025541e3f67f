/*
 * Steps two small fights without a picture and measures a frame's time and allocated bytes in
 * each. `Run` sets up five bots, then a player chased by twelve zombies, and hands each world to
 * `Watch`, which warms it up, plays the measured frames and yields two measures. The first world
 * is disposed before the second is made. Measures are yielded inside the `using`, so a world lives
 * until its results are taken.
 */
using System.Diagnostics;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Rehearsal;

namespace Sixfold.Bench;

/// <summary>What a frame takes that bots or zombies think and move in, with all else that the game does in it but the picture.</summary>
public sealed class BotFigures : IFigure
{
    private const int Rifle = 15;
    private const int Frames = 900;

    public string Name => "bots";

    public IEnumerable<Measure> Run()
    {
        // The rehearsal's content lies beside the last content folder that is found, under the
        // same parent.
        var content = Path.Combine(Path.GetDirectoryName(ContentFolder.FindAll()[^1])!, "tools/rehearsal/content");
        using (var game = new RehearsalWorld("Yard", seed: 1, folders: content))
        {
            for (var i = 0; i < 5; i++)
            {
                // Bots stand 3 apart from x = -6 to 6, in two rows that face each other 20 apart:
                // the even ones at z = -10, the odd ones at z = 10.
                var bot = game.Enter(-1 - i, i % 2, Rifle, new Vector3(i * 3 - 6, 0, i % 2 * 20 - 10));
                bot.GetInChildren<BotEmoticons>()!.Owner.SetActive(false);
                // The bot doesn't shoot, since shots are the weapons' figure. It still sees, aims, steps aside and keeps its distance.
                foreach (var ability in bot.Get<CharacterLocomotion>()!.Abilities)
                    ability.Enabled = ability is not ItemAbility;
            }
            foreach (var measure in Watch(game.World, "five bots", static _ => { }))
                yield return measure;
        }
        using (var game = new RehearsalWorld("Yard", seed: 1, folders: content))
        {
            var player = game.Enter(-1, 0, Rifle, Vector3.Zero);
            player.GetInChildren<BotEmoticons>()!.Owner.SetActive(false);
            // Without its tree the player makes no choices of its own that would compete with the
            // destination set below.
            player.Get<BehaviorTree>()!.Enabled = false;
            for (var i = 0; i < 12; i++)
            {
                // Twelve places on a circle of radius 14 round the player, 30 degrees apart.
                var place = Vector3.Transform(new Vector3(0, 0, 14), Quaternion.CreateFromAxisAngle(Vector3.UnitY, i * MathF.Tau / 12));
                var zombie = Network.CreateRoomObject("Characters/Match/Zombie", place, Quaternion.Identity)!;
                zombie.Get<BehaviorTree>()!.SetVariable("Target", player);
            }
            // The player runs round and round, or the zombies would stand and strike.
            var agent = player.Get<NavAgent>()!;
            (agent.speed, agent.angularSpeed) = (6, 360);
            // The destination circles at radius 12 by half a radian a second, which is 6 a second
            // and so just the agent's speed.
            foreach (var measure in Watch(game.World, "twelve zombies", time => agent.Destination = new Vector3((float)Math.Sin(time / 2), 0, (float)Math.Cos(time / 2)) * 12))
                yield return measure;
        }
    }

    private static IEnumerable<Measure> Watch(World world, string who, Action<double> steer)
    {
        // Ten seconds pass unmeasured, so that what is made once at the start doesn't count.
        Play(600);
        var clock = Stopwatch.StartNew();
        var before = GC.GetAllocatedBytesForCurrentThread();
        Play(Frames);
        var bytes = GC.GetAllocatedBytesForCurrentThread() - before;
        yield return new Measure($"bots: a frame of {who}", clock.Elapsed.TotalMilliseconds / Frames, 1, "ms");
        // Divides whole numbers: 1,800 bytes over 900 frames give 2. The bound of 0 leaves no room
        // for more.
        yield return new Measure($"bots: bytes a frame of {who}", bytes / Frames, 0, "B");

        void Play(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                steer(world.Clock.Now);
                world.Step(1 / 60f);
            }
        }
    }
}
