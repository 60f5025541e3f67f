/*
 * Loads each map from SceneIds into a world of its own and measures it through navigation, physics
 * and bullet queries: places to come in, walking times, ways back and low ceilings. A second
 * theory lets runners loose on the same maps, and two further tests look after what belongs to a
 * map's number and after the colliders of single pieces. Wherever physics is asked, the world is
 * stepped at least once after loading. The first theory gathers its faults in a list and reports
 * them together at the end, while the other tests stop at the first one.
 */
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Tests.Data;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Match;

/// <summary>What a level owes to those who fight in it, whatever it looks like.</summary>
public sealed class LevelTests
{
    /// <summary>
    /// Metres above the ground. Both the view between places to come in and the test of leaning on
    /// a piece raise their points by it, so a change moves both.
    /// </summary>
    private const float Eyes = 1.6f;

    /// <summary>Metres a second at a walk.</summary>
    private const float Walk = 4;

    /// <summary>
    /// Each name becomes a case of its own in both theories that take it, so a bad map fails under
    /// its own name.
    /// </summary>
    public static TheoryData<string> Maps => [.. SceneIds.MapNames];

    /// <summary>Rooms name a map by its place in the list of scenes, and so do its texts.</summary>
    [Fact]
    public void A_map_is_found_by_its_number_and_has_a_name_a_picture_and_music()
    {
        using var game = new PlayerGame();
        var scenes = File.ReadAllLines(Path.Combine(Repository.Root, "content", "Scenes", "Order.txt"));
        foreach (var map in SceneIds.DeathmatchMaps)
            Check($"{map}", (int)map, "ids_mapname_", UIMusicType.TeamdeathMatchLevel);
        foreach (var map in SceneIds.BlueprintMaps)
            Check($"{map}", (int)map, "ids_blueprint_mapname_", UIMusicType.BlueprintLevelMusic);

        void Check(string map, int level, string family, UIMusicType music)
        {
            // The number counts lines from zero, so map 4 has to stand in the fifth line of
            // Order.txt. A number past the end gives null and fails as a difference, not as an
            // exception.
            Assert.Equal(map, scenes.ElementAtOrDefault(level));
            Assert.True(LocaleService.Current!.GetString($"{family}{level}") != "", $"{map} has no text {family}{level}");
            Assert.True(game.World.Content.Load<Sprite>($"Textures/MapIcon/Map{map}") is not null, $"{map} has no picture");
            Assert.True(game.World.Content.Load<Sprite>($"Textures/Maps/Map{map}") is not null, $"{map} has no picture for behind its result");
            Assert.True(GameSoundsData.Instance.GetLevelMusic(music, level) is not null, $"{map} has no music");
        }
    }

    [Theory]
    [Provokes("Can't inject")]
    [Provokes("App.Initialize has not run")]
    [MemberData(nameof(Maps))]
    public void Teams_begin_unseen_and_reach_each_other_and_every_fight(string level)
    {
        // Seconds from side to side.
        var (shortest, longest) = Enum.TryParse<SceneIds.BlueprintDeathmatchLevels>(level, out _) ? (6, 8) : (10, 12);
        using var world = new World();
        world.LoadScene(level);
        for (var i = 0; i < 5; i++)
            world.Step(0.02f);
        // Nothing is asserted before the end, so one run lists all that is wrong with a map.
        var faults = new List<string>();
        var points = world.FindAll<SpawnPoint>();
        // A place with any other grouping belongs to neither side, but the checks of ground and
        // reach below still cover it.
        var (south, north) = (points.FindAll(p => p.Grouping == 0), points.FindAll(p => p.Grouping == 1));
        var zones = world.FindAll<Transform>().FindAll(t => t.Owner.Tag == "BattleZone");
        Check(south.Count >= 6 && north.Count >= 6, $"{south.Count} and {north.Count} places to come in");
        Check(zones.Count >= 4, $"{zones.Count} battle zones");

        // Needs at least one place in the south. The counts above are only noted by now, not yet
        // reported.
        var home = south[0].Transform.Position;
        foreach (var place in points.Select(p => p.Transform).Concat(zones))
        {
            Check(Navigation.Nearest(place.Position, 0.5f, out _), $"{place.Owner} at {place.Position} stands on no ground");
            Check(Navigation.IsReachable(home, place.Position), $"no way to {place.Owner} at {place.Position}");
        }
        // With six places on each side these are 36 lines of sight, and a single open one is a
        // fault.
        foreach (var one in south)
            foreach (var other in north)
                Check(!Sees(one.Transform.Position, other.Transform.Position), $"who comes in at {one.Transform.Position} sees who comes in at {other.Transform.Position}");

        // Walking times of all pairs, sorted, of which the middle one counts, so a few odd places
        // don't decide. Of 36 ways it is the one at index 18. A path of 44 m takes 11 s at 4 m/s,
        // which fits the bounds of 10 and 12 but is too long for a blueprint map with 6 and 8.
        var ways = south.SelectMany(one => north.Select(other => Length(one.Transform.Position, other.Transform.Position) / Walk)).Order().ToList();
        Check(ways[ways.Count / 2] >= shortest && ways[ways.Count / 2] <= longest, $"{ways[ways.Count / 2]:0.0} s from side to side");

        // A player who jumps over a fence or falls off a roof must find a way back.
        for (var x = -30f; x <= 30; x++)
            for (var z = -30f; z <= 30; z++)
                if (Navigation.Nearest(new Vector3(x, 0, z), 0.3f, out var ground) && ground.Y < 0.5f)
                    Check(Navigation.IsReachable(ground, home), $"no way out at {ground}");

        // Whoever leaps onto something below a low floor would see, and have his own head where no bot finds it.
        for (var x = -20f; x <= 20; x += 0.4f)
            for (var z = -24f; z <= 24; z += 0.4f)
                if (FindPerch(x, z) is { } perch && Physics.RayCast(perch, Vector3.UnitY, out var ceiling, BotSight.Eyes.Y))
                    Check(ceiling.Distance < 1.6f, $"a head in the ceiling at {perch}");
        Assert.True(faults.Count == 0, string.Join('\n', faults));

        // Looks down 1 m from a height of 1.5 m, so it finds only tops between 0.5 and 1.5 m. A
        // normal above 0.9 lets slopes of up to about 25 degrees pass, and walkable ground must
        // lie close by, from which somebody can leap up. Null means no perch, and the loop goes
        // on. The loop then faults a ceiling from 1.6 m above the perch up to the bots' eye
        // height; a lower one passes.
        Vector3? FindPerch(float x, float z) =>
            Physics.RayCast(new Vector3(x, 1.5f, z), -Vector3.UnitY, out var top, 1) && top.Normal.Y > 0.9f
                && Navigation.Nearest(top.Point with { Y = 0 }, 1, out var foot) && foot.Y < 0.1f ? top.Point : null;

        void Check(bool isWell, string fault)
        {
            if (!isWell)
                faults.Add(fault);
        }
    }

    /// <summary>
    /// Sends one runner from each active place and battle zone through 3,000 steps of 0.02 s, a
    /// minute of game time. The fixed seed makes a failure come again, as long as nothing changes
    /// the order in which chance is asked.
    /// </summary>
    [Theory]
    [Provokes("Can't inject")]
    [Provokes("App.Initialize has not run")]
    [MemberData(nameof(Maps))]
    public void Who_runs_and_jumps_about_neither_gets_out_nor_stuck(string level)
    {
        using var world = new World();
        world.LoadScene(level);
        world.Step(0.02f);
        var starts = world.FindAll<SpawnPoint>().FindAll(p => p.Owner.IsActiveInHierarchy).ConvertAll(p => p.Transform)
            .Concat(world.FindAll<Transform>().FindAll(t => t.Owner.Tag == "BattleZone")).Select(t => t.Position).ToList();
        // The largest X and Z of the starts with 5 m to spare. The check below takes absolute
        // values, so the bound holds on both sides of the origin: with starts as far as x 20 and z
        // 30, a runner may get to 25 and 35 either way.
        var reach = starts.Aggregate(Vector3.Max) + new Vector3(5, 0, 5);
        var chance = new Random(3);
        var runners = starts.ConvertAll(start =>
        {
            var runner = new SceneObject("Runner").Add<CharacterMover>();
            (runner.speed, runner.Input, runner.Position) = (5, Vector2.UnitY, start + new Vector3(0, 0.05f, 0));
            return runner;
        });
        // For each runner the spot where he last counted as moving, and the seconds since then.
        var (marks, still) = (starts.ToArray(), new float[starts.Count]);
        for (var step = 0; step < 60 * 50; step++)
        {
            for (var i = 0; i < runners.Count; i++)
            {
                // At 50 steps a second he turns about once a second and leaps about twice.
                if (chance.Next(50) == 0)
                    runners[i].Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, chance.NextSingle() * MathF.Tau);
                if (chance.Next(25) == 0)
                    runners[i].Jump(4.6f);
                var at = runners[i].Position;
                Assert.True(MathF.Abs(at.X) < reach.X && MathF.Abs(at.Z) < reach.Z && at.Y > -0.5f, $"Somebody got out at {at}");
                still[i] += 0.02f;
                // Running to and fro within 1.5 m of the mark counts as standing still. Only a
                // greater distance moves the mark and resets the clock; about 1,250 steps without
                // that make 25 s and fail.
                if (Vector3.Distance(marks[i], at) > 1.5f)
                    (marks[i], still[i]) = (at, 0);
                Assert.True(still[i] < 25, $"Somebody is stuck at {at}");
            }
            world.Step(0.02f);
        }
    }

    /// <summary>Colliders that leave out too much of a rock make a window of it to whoever leans on it.</summary>
    [Theory]
    [InlineData("Forest/Boulder")]
    [InlineData("Subwaystation/HallWall")]
    public void Nobody_gets_his_eyes_into_what_he_leans_on(string piece)
    {
        using var world = new World();
        // The capsule below meets the colliders and the eyes are tested against the drawn model,
        // so the test compares the two shapes of one piece.
        var drawn = world.Content.Load<SceneObject>($"Kit/{piece}")!.Copy().Get<ModelRenderer>()!;
        world.Step(0.02f);
        var hits = new RayHit[1];
        for (var turn = 0; turn < 24; turn++)
            for (var aside = -3f; aside <= 3; aside += 0.2f)
            {
                var ahead = Direction(turn);
                // Six of 24 turns are a right angle, so the start slides from 3 m on one side to 3
                // m on the other, 8 m before the piece.
                var start = Direction(turn + 6) * aside - ahead * 8;
                // The capsule reaches from 0.4 to 1.8 m above the ground. Where it passes the
                // piece by, nobody can lean on it.
                if (Physics.CapsuleCastAll(start + new Vector3(0, 0.7f, 0), start + new Vector3(0, 1.5f, 0), 0.3f, ahead, hits, 12) == 0)
                    continue;
                var eyes = start + ahead * hits[0].Distance + new Vector3(0, Eyes, 0);
                // Looks around on the level in steps of 15 degrees from where the capsule came to
                // rest. The distance goes in by reference and is therefore set anew for each look.
                for (var look = 0; look < 24; look++)
                {
                    // The corners of a picture lie so far ahead of the eyes.
                    var distance = 0.08f;
                    Assert.False(drawn.TryMeet(eyes, Direction(look), ref distance, out _, hasBacks: true), $"{distance * 100:0} cm before the eyes at {eyes}");
                }
            }

        static Vector3 Direction(int turn) => Vector3.Transform(Vector3.UnitZ, Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn * MathF.Tau / 24));
    }

    /// <summary>
    /// Asks whether a bullet from eyes to eyes is stopped, so whatever lets bullets through counts
    /// as open to view.
    /// </summary>
    private static bool Sees(Vector3 from, Vector3 to) => !Bullet.TryStop(from + new Vector3(0, Eyes, 0), to + new Vector3(0, Eyes, 0), shooter: null, out _);

    /// <summary>
    /// Adds up the legs of the path while from moves on to each bend. A path without bends gives 0
    /// and would count as a walk of no time.
    /// </summary>
    private static float Length(Vector3 from, Vector3 to)
    {
        var (way, length) = (new List<Vector3>(), 0f);
        Navigation.FindPath(from, to, way);
        foreach (var bend in way)
        {
            length += Vector3.Distance(from, bend);
            from = bend;
        }
        return length;
    }
}
