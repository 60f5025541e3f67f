/*
 * Checks the markers and damage numbers that the match screen draws over places in the world. The
 * constructor sets up an arena with a camera, the marks and a local player at the origin in team
 * 0; the tests add fighters, step the arena and read screen positions. Damage is reported by
 * events on the player, while name markers are partly driven by hand through UpdateMarker and then
 * TakePlace. The expected numbers assume a screen 1920 wide, whose middle is at X 960, with Y
 * growing upwards.
 */
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Hud;
using Sixfold.Game.Tests.Combat;

namespace Sixfold.Game.Tests.Hud;

/// <summary>What hangs on places of the level, seen by a player who looks north.</summary>
public sealed class MarksTests : IDisposable
{
    private readonly Arena arena = new();
    private readonly SceneObject marks;
    private readonly SceneObject player;

    public MarksTests()
    {
        // The camera comes first, because the tests project world places through Camera.Main.
        arena.World.Content.Load<SceneObject>("Characters/Match/Camera")!.Copy();
        marks = arena.World.Content.Load<SceneObject>("Ui/Match/Hud/Marks")!.Copy(Canvas.Make("Screen").Transform);
        player = arena.Add(isPlayers: true, Vector3.Zero, 0, "Kestrel");
    }

    /// <summary>
    /// The content is looked up anew at each call, so the answer reflects the latest step.
    /// </summary>
    private bool IsEnemyMarked => marks.FindDeep("EnemyMarker")!.FindDeep("MarkerContent")!.IsActive;

    [Fact]
    public void Only_the_enemy_in_plain_sight_is_marked()
    {
        var enemy = arena.Add(isPlayers: false, new Vector3(0, 0, -12), 1);
        arena.Step(0.1f);
        Assert.True(IsEnemyMarked);
        var marker = ((RectTransform)marks.FindDeep("EnemyMarker")!.FindDeep("MarkerContent")!.Transform).Position;
        Assert.Equal(960, marker.X, 5f);
        // The enemy stands straight ahead, so his marker is in the middle across and somewhat
        // above the middle in height.
        Assert.InRange(marker.Y, 540, 700);

        // The teammate stands halfway on the line to the enemy at 12 and hides him. Moving him 8
        // to the side must bring the marker back, which shows that it was the blocked view that
        // removed it.
        var friend = arena.Add(isPlayers: false, new Vector3(0, 0, -6), 0);
        arena.Step(0.1f);
        Assert.False(IsEnemyMarked);
        friend.Get<CharacterLocomotion>()!.Teleport(new Vector3(8, 0, -6), Quaternion.Identity);
        arena.Step(0.1f);
        Assert.True(IsEnemyMarked);

        // The wall must lie on the Map layer to count as part of the level. Centred at 1.5 with a
        // height of 3, it reaches from the floor to above the heads.
        var wall = new SceneObject("Wall") { Layer = arena.World.Content.LayerOf("Map")!.Value };
        wall.Transform.Position = new Vector3(0, 1.5f, -4);
        wall.Add<BoxCollider>().Size = new Vector3(4, 3, 0.2f);
        arena.Step(0.1f);
        Assert.False(IsEnemyMarked);
        wall.Destroy();

        // With the wall gone and nobody in between, distance alone has to hide the marker: 12 was
        // near enough, 35 is not.
        enemy.Get<CharacterLocomotion>()!.Teleport(new Vector3(0, 0, -35), Quaternion.Identity);
        arena.Step(0.1f);
        Assert.False(IsEnemyMarked);
    }

    [Fact]
    public void Harm_stands_as_a_number_beside_its_victim_for_a_moment()
    {
        var victim = arena.Add(isPlayers: false, new Vector3(0, 0, -6), 1);
        NamedEvents.Execute(player, CharacterEvents.DealDamage, 24.2f, false, true, victim);
        arena.Step(0.05f);

        var number = Assert.Single(marks.GetAllInChildren<DamageText>());
        // Harm is rounded up: 24.2 becomes 25, where rounding to the nearest would give 24.
        Assert.Equal("-25", number.Get<Label>()!.Text);
        Assert.InRange(MathF.Abs(number.Transform.Position.X - 960), 20, 200);

        // Together with the first step this makes 1.75, by which time the number must have removed
        // itself.
        arena.Step(1.7f);
        Assert.Empty(marks.GetAllInChildren<DamageText>());
    }

    [Fact]
    public void A_shot_that_hits_several_is_one_number_for_each_of_them()
    {
        // Even pellets hit the first victim for 3, odd ones the second for 4. With four pellets
        // each that is 12 and 16, and all are reported before the arena steps, so they have to be
        // added up per victim.
        SceneObject[] victims = [arena.Add(isPlayers: false, new Vector3(-0.4f, 0, -6), 1), arena.Add(isPlayers: false, new Vector3(0.4f, 0, -6), 1)];
        for (var pellet = 0; pellet < 8; pellet++)
            NamedEvents.Execute(player, CharacterEvents.DealDamage, 3f + pellet % 2, pellet < 2, false, victims[pellet % 2]);
        arena.Step(0.05f);
        Assert.Equal(["-12", "-16"], marks.GetAllInChildren<DamageText>().Select(static number => number.Get<Label>()!.Text).Order());
    }

    [Fact]
    public void Of_all_that_a_shot_hits_the_best_is_marked_and_heard()
    {
        _ = new SoundTap(arena.World);
        var heard = new List<string>();
        arena.World.Module<AudioModule>().Began += (clip, _) => heard.Add(clip.Path);
        var sights = arena.World.Content.Load<SceneObject>("Ui/Match/Sights")!.Copy(marks.Transform);
        var (marker, line) = (sights.FindDeep("Hits")!.Get<HitMarker>()!, sights.FindDeep("Line1")!.Get<Image>()!);
        var victim = arena.Add(isPlayers: false, new Vector3(0, 0, -6), 1);
        Hit(isHeadShot: true);
        Hit(isHeadShot: false);
        // Both hits came without a step in between and so count as one shot. The later body hit
        // must not overwrite the colour of the head shot.
        Assert.Equal(marker._headShotColor, line.Color);
        // The step ends the shot, so the next body hit starts afresh with the default colour.
        arena.Step(0.1f);
        Hit(isHeadShot: false);
        Assert.Equal(marker._defaultColor, line.Color);
        Hit(isHeadShot: true);
        Hit(isHeadShot: true);
        arena.Step(0.02f);
        // Five hits give three sounds. The body hit after the head shot is silent; in the second
        // shot the body hit sounds, the first head shot outranks it and sounds as well, and the
        // second head shot adds nothing.
        Assert.Equal([marker.headShotSound!.Path, marker.hitSound!.Path, marker.headShotSound.Path], heard);
        // A kill ranks above a head shot, so the hit that follows must leave the kill colour in
        // place.
        NamedEvents.Execute(player, CharacterEvents.PlayerPlaying, PlayerPlayingEvent.Kill, null);
        Hit(isHeadShot: true);
        Assert.Equal(marker.killColor, line.Color);

        void Hit(bool isHeadShot) => NamedEvents.Execute(player, CharacterEvents.DealDamage, 5f, false, isHeadShot, victim);
    }

    [Theory]
    [InlineData(1.5f)]
    [InlineData(15)]
    public void Hits_in_quick_succession_can_all_be_read_and_leave_their_victim_free(float distance)
    {
        var victim = arena.Add(isPlayers: false, new Vector3(0, 0, -distance), 1);
        var head = Camera.Main!.WorldToScreen(victim.Transform.Position + new Vector3(0, 1.8f, 0));
        // The width of the shoulder in pixels depends on the distance, so the limits below are
        // measured from the projected body and hold at 1.5 as well as at 15.
        var shoulder = Camera.Main.WorldToScreen(victim.Transform.Position + new Vector3(0.35f, 1.8f, 0)).X - head.X;
        // A fixed seed makes the run repeatable wherever the places are drawn at random.
        URandom.Init(1);
        for (var i = 0; i < 8; i++)
        {
            // A shotgun hits with several pellets at once.
            for (var pellet = 0; pellet < 3; pellet++)
                NamedEvents.Execute(player, CharacterEvents.DealDamage, 5.4f, false, pellet == 1, victim);
            arena.Step(0.05f);
            // As long as there is room, they stand right beside the head, where they hide least of the others.
            if (i < 3)
                Assert.All(marks.GetAllInChildren<DamageText>(), number =>
                {
                    Assert.InRange(MathF.Abs(number.Transform.Position.X - head.X), shoulder, shoulder + 85);
                    Assert.InRange(MathF.Abs(number.Transform.Position.Y - head.Y), 0, 95);
                });
        }

        var numbers = marks.GetAllInChildren<DamageText>();
        var places = numbers.Select(static number => number.Transform.Position).ToList();
        // Three pellets of 5.4 make 16.2, shown as 17. Rounding each pellet first would give 18,
        // so the sum has to be taken before rounding. All eight numbers are still there after 0.4.
        Assert.Equal(Enumerable.Repeat("-17", 8), numbers.Select(static number => number.Get<Label>()!.Text));
        // Two numbers collide when they are closer than 58 across and closer than 30 in height;
        // being near in one direction alone is allowed.
        Assert.DoesNotContain(places, one => places.Exists(other => other != one && MathF.Abs(other.X - one.X) < 58 && MathF.Abs(other.Y - one.Y) < 30));
        // The width of the arm at elbow height, plus 30 pixels, has to stay free on both sides of
        // the middle, so that the victim can still be aimed at.
        var elbow = Camera.Main!.WorldToScreen(victim.Transform.Position + new Vector3(0.3f, 1.2f, 0)).X - 960;
        Assert.DoesNotContain(places, one => MathF.Abs(one.X - 960) < elbow + 30);
    }

    [Fact]
    public void A_name_is_whole_and_below_the_score_as_long_as_the_head_is_seen()
    {
        var other = arena.Add(isPlayers: false, new Vector3(0, 0, -6), 0);
        arena.Step(0.02f);
        other.Get<CharacterLocomotion>()!.Teleport(new Vector3(-6.3f, 2.6f, -6), Quaternion.Identity);
        var marker = marks.FindDeep("EnemyMarker")!.Get<UserInfoMarker>()!;
        // The marker is updated by hand and no step follows, so this call alone decides what is
        // asserted. The teammate is far to the left and high up, where his name would run over the
        // edge unless it is pushed back in.
        marker.UpdateMarker(other, player.Get<UserInfoTraker>()!, Camera.Main!);
        var name = marker.UserName!;
        Assert.InRange(name.Transform.Position.X, 50, 90);
        Assert.InRange(name.Transform.Position.Y, 800, 960);

        other.Get<CharacterLocomotion>()!.Teleport(new Vector3(-7, 0, -6), Quaternion.Identity);
        marker.UpdateMarker(other, player.Get<UserInfoTraker>()!, Camera.Main!);
        Assert.False(name.Owner.IsActiveInHierarchy);
    }

    [Fact]
    public void A_name_makes_way_for_the_keys_and_for_the_enemys_name_without_a_jump()
    {
        var friend = arena.Add(isPlayers: false, new Vector3(5, 0, -6), 0);
        arena.Add(isPlayers: false, new Vector3(0, 0, -8), 1);
        arena.Step(0.05f);
        var enemys = marks.FindDeep("EnemyMarker")!.Get<UserInfoMarker>()!;
        var marker = arena.World.Content.Load<SceneObject>("Ui/Match/Hud/Marker")!.Copy(marks.Transform).Get<UserInfoMarker>()!;
        var last = Follow(5, 0);
        for (var x = 4.9f; x >= 0.8f; x -= 0.1f)
        {
            var next = Follow(x, 0);
            // The friend moves by 0.1 per frame, and his name may climb by at most 20 pixels at a
            // time: it has to glide over the enemy's name, not leap.
            Assert.InRange(MathF.Abs(next.Y - last.Y), 0, 20);
            last = next;
        }
        // He now stands still for 30 frames, which gives the gliding name time to reach its final
        // height.
        for (var i = 0; i < 30; i++)
            last = Follow(0.8f, 0);
        Assert.True(last.Y > enemys.Content!.Transform.Position.Y + 55, "it covers the enemy's name");

        // The friend is low and to the right. The upper limit is 1608, which keeps 312 pixels free
        // at the right edge for the keys.
        Assert.InRange(Follow(6, -3.2f).X, 1400, 1920 - 270 - 42);

        // The step comes first, so that the enemy's marker is up to date when it is passed as a
        // place already taken. UpdateMarker puts the name at its fighter, and TakePlace then moves
        // it out of the way.
        Vector3 Follow(float x, float y)
        {
            friend.Get<CharacterLocomotion>()!.Teleport(new Vector3(x, y, -6), Quaternion.Identity);
            arena.Step(0.02f);
            marker.UpdateMarker(friend, player.Get<UserInfoTraker>()!, Camera.Main!);
            marker.TakePlace([enemys]);
            return marker.Content!.Transform.Position;
        }
    }

    /// <summary>Two friends run or sneak past each other and back, behind the enemy or before him.</summary>
    [Theory]
    [InlineData(5, 0, 2)]
    [InlineData(5, 0, 0.4f)]
    [InlineData(12, 0, 2)]
    [InlineData(2, -12, 2)]
    public void No_name_covers_another_or_dances(float distance, float pitch, float speed)
    {
        SceneObject[] fighters = [arena.Add(isPlayers: false, new Vector3(0, 0, -distance), 1), arena.Add(isPlayers: false, new Vector3(2, 0, -7), 0), arena.Add(isPlayers: false, new Vector3(-2, 0, -9), 0)];
        var template = arena.World.Content.Load<SceneObject>("Ui/Match/Hud/Marker")!;
        var markers = Array.ConvertAll(fighters, _ => template.Copy(marks.Transform).Get<UserInfoMarker>()!);
        markers[0].Transform.LocalScale = new Vector3(1.3f);
        player.Get<CharacterLocomotion>()!.Camera!.Pitch = pitch;
        var placed = new List<UserInfoMarker>();
        // Per marker: its last height, its last notable movement, how often that movement changed
        // direction, and for how many frames in a row it has covered its neighbour.
        var (heights, ways, turns, covered) = (new float[3], new float[3], new int[3], new int[3]);
        for (var way = 0f; way < 8; way += speed / 60)
        {
            // As way goes from 0 to 8, x runs from -2 to 2 and back. The other friend gets -x, so
            // the two pass each other at way 2 and at way 6. A speed of 2 takes about 240 frames,
            // 0.4 about 1200.
            var x = 2 - MathF.Abs(way - 4);
            // Nobody runs quite straight.
            Vector3[] places = [new(0, 0, -distance), new(x + MathF.Sin(arena.World.Clock.FrameCount / 4f) * 0.1f, 0, -7), new(-x, 0, -9)];
            for (var i = 0; i < 3; i++)
                fighters[i].Get<CharacterLocomotion>()!.Teleport(places[i], Quaternion.Identity);
            arena.World.Step(1 / 60f);
            placed.Clear();
            for (var i = 0; i < 3; i++)
            {
                markers[i].UpdateMarker(fighters[i], player.Get<UserInfoTraker>()!, Camera.Main!);
                // The list is emptied each frame and nothing here adds to it, so it can be filled
                // by TakePlace alone. The enemy goes first and the friends have to arrange
                // themselves after him.
                markers[i].TakePlace(placed);
                var rise = markers[i].Content!.Transform.Position.Y - heights[i];
                // Adding the rise makes heights hold the present height again. In the first frame
                // the rise is measured from 0 and means nothing, so it is skipped below, as are
                // movements under 2 pixels.
                heights[i] += rise;
                if (way == 0 || MathF.Abs(rise) < 2)
                    continue;
                turns[i] += rise * ways[i] < 0 ? 1 : 0;
                ways[i] = rise;
            }
            // They may meet for a moment, while one gives way to the other.
            for (var i = 0; i < 3; i++)
                covered[i] = Cover(i, (i + 1) % 3) > 5 ? covered[i] + 1 : 0;
            // The count falls back to 0 as soon as a pair is apart, so this limits one unbroken
            // overlap to 6 frames, a tenth of a second.
            Assert.InRange(covered.Max(), 0, 6);
        }
        // Two meetings justify going up, down, up and down again, which is three turns. Much more
        // than that would be trembling.
        Assert.All(turns, static count => Assert.InRange(count, 0, 4));

        // Gives the smaller of the overlaps across and in height, so it is positive just when both
        // are. With half widths of 42 each and 50 between them, 34 overlap across; if the upper
        // one sits 30 above a lower one 60 high, the result is 30.
        float Cover(int one, int other)
        {
            var (low, high) = heights[one] < heights[other] ? (markers[one], markers[other]) : (markers[other], markers[one]);
            var (lower, upper) = (low.Content!.Transform.Position, high.Content!.Transform.Position);
            return Math.Min(HalfWidth(low) + HalfWidth(high) - MathF.Abs(lower.X - upper.X), lower.Y + 60 * low.Transform.WorldScale.Y - upper.Y);
        }

        // A marker counts as at least 84 wide even if the name is shorter, which gives 42 at scale
        // 1 and 54.6 at scale 1.3.
        static float HalfWidth(UserInfoMarker marker) => Math.Max(84, marker.UserName!.TextSize.X) / 2 * marker.Transform.WorldScale.X;
    }

    public void Dispose() => arena.Dispose();
}
