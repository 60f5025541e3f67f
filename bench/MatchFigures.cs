using System.Diagnostics;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Match;
using Sixfold.Rehearsal;

namespace Sixfold.Bench;

/// <summary>What a frame of a whole match takes, without the picture: a level, its rules, and six fighters who go for each other.</summary>
public sealed class MatchFigures : IFigure
{
    private const int Frames = 7200;

    public string Name => "match play";

    public IEnumerable<Measure> Run()
    {
        using var game = new RehearsalWorld("Farm", seed: 1);
        var fighters = new List<SceneObject>();
        while (fighters.Count < 6 || fighters.Exists(fighter => fighter.Get<Inventory>() is not { AllItems.Count: > 1 }))
        {
            game.Step();
            fighters = [.. GameModeManager.CurrentGameMode!.playerGameInfos.Select(info => info.GetPhotonView()?.Owner).OfType<SceneObject>()];
        }
        Autopilot.Steer(fighters.Find(fighter => fighter.Get<LocalPlayer>() is not null)!);

        // Sounds, pictures and effects are loaded when they are first needed.
        Play(game.World, 3600);
        var (time, bytes) = Play(game.World, Frames);
        yield return new Measure("match: a frame of a firefight", time, 3, "ms");
        yield return new Measure("match: bytes a frame of a firefight", bytes, 1024, "B");

        foreach (var emoticon in fighters.Select(fighter => fighter.GetInChildren<BotEmoticons>()).OfType<BotEmoticons>())
            emoticon.Owner.SetActive(false);
        foreach (var ability in fighters.SelectMany(fighter => fighter.Get<CharacterLocomotion>()!.Abilities))
            ability.Enabled = ability is not ItemAbility or Aim;
        // Who fell last is still to come back, with new guns.
        while (fighters.Exists(fighter => !fighter.Get<Health>()!.IsAlive()))
            game.Step();
        // What a bullet or a look can meet of a thing is worked out once, when the first one comes near.
        foreach (var thing in game.World.FindAll<ModelRenderer>())
        {
            var reach = 1f;
            thing.TryMeet(thing.Transform.Position, Vector3.UnitY, ref reach, out _);
        }
        Play(game.World, 300);
        yield return new Measure("match: bytes a frame of walking and aiming", Play(game.World, Frames).Bytes, 0, "B");
    }

    private static (double Milliseconds, long Bytes) Play(World world, int frames)
    {
        var clock = Stopwatch.StartNew();
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < frames; i++)
            world.Step(1 / 60f);
        return (clock.Elapsed.TotalMilliseconds / frames, (GC.GetAllocatedBytesForCurrentThread() - before) / frames);
    }
}
