using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Combat;

/// <summary>What the player hears of a fight. One at a time: the sound library knows one current device.</summary>
public sealed class HeardTests
{
    [Fact]
    public void No_shot_of_a_burst_sounds_like_the_one_before()
    {
        using var arena = new Arena();
        var shooter = arena.Add(isPlayers: false, Vector3.Zero, 0, "Kestrel");
        var shots = Record(arena, "/Weapons/");
        arena.Until(() => shots.Count == 20, everyFrame: () => shooter.Get<CharacterLocomotion>()!.GetAbility<Use>()!.Start());
        for (var i = 2; i < 20; i++)
            Assert.DoesNotContain(shots[i].Clip, shots[(i - 2)..i].Select(shot => shot.Clip));

        var guns = GameSoundsData.Instance.WeaponsSounds.Where(sounds => sounds.AimOn is not null).ToList();
        Assert.True(guns.Count > 20);
        Assert.All(guns, gun => Assert.True(new[] { gun.Use }.Concat(gun.MoreUses ?? []).OfType<AudioClip>().Distinct().Count() >= 3, gun.WeaponName));
    }

    [Fact]
    public void A_foes_steps_are_louder_than_a_friends()
    {
        using var arena = new Arena();
        Network.Client.SetPlayerProperties(new Dictionary<string, object?> { [RoomCodes.Team] = 1 });
        var friend = arena.Add(isPlayers: false, new Vector3(3, 0, -10), 1, "Kestrel");
        var foe = arena.Add(isPlayers: false, new Vector3(-3, 0, -10), 0, "Kestrel");
        var steps = Record(arena, "/Steps/");
        Assert.InRange(Walk(foe) / Walk(friend), 1.7f, 2.5f);

        float Walk(SceneObject who)
        {
            steps.Clear();
            arena.Until(() => steps.Count >= 3, everyFrame: () => who.Get<CharacterLocomotion>()!.InputVector = Vector2.UnitX);
            who.Get<CharacterLocomotion>()!.InputVector = Vector2.Zero;
            arena.Step(1);
            return steps.Max(step => step.Strength);
        }
    }

    private static List<(AudioClip Clip, float Strength)> Record(Arena arena, string kind)
    {
        _ = new SoundTap(arena.World);
        var heard = new List<(AudioClip, float)>();
        arena.World.Module<AudioModule>().Began += (clip, strength) =>
        {
            if (clip.Path.Contains(kind, StringComparison.Ordinal))
                heard.Add((clip, strength));
        };
        return heard;
    }
}
