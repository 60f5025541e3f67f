using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Tests.Core;

namespace Sixfold.Game.Tests.Combat;

public sealed class BodyTests
{
    [Theory]
    [InlineData(0, 1)]
    [InlineData(1, 1)]
    [InlineData(-1, 0)]
    [InlineData(-1, -1)]
    public void Who_runs_leaves_his_feet_where_they_step_and_keeps_his_gun_ahead(float right, float ahead)
    {
        using var arena = new Arena();
        var fighter = arena.Add(isPlayers: false, Vector3.Zero, 1, "Kestrel");
        var body = fighter.Get<AnimatorMonitor>()!.body!;
        fighter.Get<CharacterLocomotion>()!.InputVector = new Vector2(right, ahead);
        arena.Step(1);

        Transform[] feet = [body.Bone("LeftToes")!, body.Bone("RightToes")!];
        var slides = new List<float>();
        var gunStrays = 0f;
        for (var i = 0; i < 120; i++)
        {
            var lower = feet.MinBy(foot => foot.Position.Y)!;
            var before = lower.Position;
            arena.World.Step(arena.Frame);
            slides.Add((lower.Position - before).Length() / arena.Frame);
            gunStrays = Math.Max(gunStrays, float.RadiansToDegrees(MathF.Acos(Vector3.Dot(body.Bone("ItemRight")!.Forward, -Vector3.UnitZ))));
        }
        slides.Sort();

        Assert.InRange(slides[slides.Count / 2], 0, 1);
        Assert.InRange(gunStrays, 0, 6);
    }

    /// <summary>In metres a second, for every place that a walk or run has among the others, and between two paces of one.</summary>
    [Theory]
    [InlineData("Human")]
    [InlineData("Zombie")]
    public void Steps_cover_as_much_ground_as_the_body_moves(string person)
    {
        const float frame = 1 / 120f;
        using var world = new GameWorld();
        var body = world.World.Content.Load<SceneObject>($"Characters/People/{person}")!.Copy().Get<Animator>()!;
        Transform[] feet = [body.Bone("LeftToes")!, body.Bone("RightToes")!];
        var gaits = body.Controller!.layers[0].states.Single(state => state.name == "Move").blends.FindAll(blend => blend.at != Vector2.Zero);
        foreach (var (clip, at) in gaits.SelectMany(gait => gaits.Where(other => other.clip == gait.clip).Select(other => (gait.clip, (gait.at + other.at) / 2))).Distinct())
        {
            body.SetFloat("Speed", at.Length());
            body.SetFloat("Right", at.X);
            body.SetFloat("Ahead", at.Y);
            world.Frames(60, frame);

            var steps = new List<(float Height, float Speed)>();
            for (var i = 0; i < 240; i++)
            {
                var before = Array.ConvertAll(feet, foot => foot.Position);
                world.Frames(1, frame);
                var speeds = feet.Select((foot, side) => (foot.Position - before[side]).Length() / frame).ToArray();
                steps.AddRange(feet.Select((foot, side) => (foot.Position.Y, speeds[side])));
                Assert.True(speeds.Max() > 0.1f, $"{clip} at {at} stands still for a moment");
            }
            var ground = steps.Min(step => step.Height) + 0.01f;
            var covered = steps.Where(step => step.Height < ground).Select(step => step.Speed).Order().ToList();
            Assert.True(MathF.Abs(covered[covered.Count / 2] / at.Length() - 1) < 0.03f, $"{clip} at {at} covers {covered[covered.Count / 2]}");
        }
    }

    /// <summary>In metres and degrees, over some steps of a run.</summary>
    [Theory]
    [InlineData("Kestrel")]
    [InlineData("Wren")]
    [InlineData("Hexad")]
    public void Who_runs_moves_his_shoulders_and_neither_his_head_nor_his_grip(string gun)
    {
        using var arena = new Arena();
        var fighter = arena.Add(isPlayers: false, Vector3.Zero, 1, gun);
        var body = fighter.Get<AnimatorMonitor>()!.body!;
        var standing = Lean();
        fighter.Get<CharacterLocomotion>()!.InputVector = Vector2.UnitY;
        arena.Step(1);

        var (shoulders, head, grip, lean) = (new List<float>(), new List<float>(), new List<float>(), new List<float>());
        for (var i = 0; i < 60; i++)
        {
            arena.World.Step(arena.Frame);
            shoulders.Add(Angles.FromRotation(body.Bone("Chest")!.Rotation).Y);
            head.Add(body.Bone("Head")!.Position.X - fighter.Transform.Position.X);
            grip.Add(Vector3.Distance(body.Bone("LeftHand")!.Position, body.Bone("ItemRight")!.Position));
            lean.Add(Lean());
        }

        Assert.InRange(shoulders.Max() - shoulders.Min(), 20, 45);
        Assert.InRange(head.Max() - head.Min(), 0, 0.04f);
        Assert.InRange(grip.Max() - grip.Min(), 0, 0.015f);
        Assert.InRange(lean.Average() - standing, 0.09f, 0.16f);

        float Lean() => body.Bone("Hips")!.Position.Z - body.Bone("Neck")!.Position.Z;
    }

    /// <summary>In metres.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void Who_runs_aside_never_crosses_his_legs_and_leans_to_where_he_shoots(float right)
    {
        using var arena = new Arena();
        var fighter = arena.Add(isPlayers: false, Vector3.Zero, 1, "Kestrel");
        var body = fighter.Get<AnimatorMonitor>()!.body!;
        var standing = Lean();
        fighter.Get<CharacterLocomotion>()!.InputVector = new Vector2(right, 0);
        arena.Step(1);

        var (apart, lean) = (new List<float>(), new List<float>());
        for (var i = 0; i < 60; i++)
        {
            arena.World.Step(arena.Frame);
            apart.Add(body.Bone("RightFoot")!.Position.X - body.Bone("LeftFoot")!.Position.X);
            lean.Add(Lean());
        }

        Assert.InRange(apart.Min(), 0.1f, 0.2f);
        Assert.InRange(lean.Average() - standing, 0.05f, 0.12f);

        float Lean() => body.Bone("Hips")!.Position.Z - body.Bone("Neck")!.Position.Z;
    }

    /// <summary>By shots from the side at the drawn throat and the middle of the head.</summary>
    [Theory]
    [InlineData(30, 0)]
    [InlineData(-30, 0)]
    [InlineData(0, 1)]
    public void Head_and_throat_are_met_where_they_are_seen_and_bots_see_a_head_wherever_it_bends(float pitch, float ahead)
    {
        using var arena = new Arena();
        var bot = arena.Add(isPlayers: false, new Vector3(0, 0, 12), 0, "Kestrel");
        var fighter = arena.Add(isPlayers: false, Vector3.Zero, 1, "Kestrel");
        Bend(arena, fighter, pitch, ahead);

        var middle = MiddleOfHead(fighter.Get<AnimatorMonitor>()!.body!);
        var throat = fighter.Get<AnimatorMonitor>()!.body!.Bone("Neck")!.Position + new Vector3(0, 0.03f, -0.045f);
        foreach (var side in (ReadOnlySpan<float>)[-10, 10])
        {
            Assert.True(Bullet.TryHit(middle with { X = side }, Vector3.UnitX * -side, bot, out var hit));
            Assert.True(fighter.Get<Health>()!.FindHitbox(hit.Collider, hit.Point, Vector3.UnitX * -side) is { _isHead: true });
            Assert.InRange(MathF.Abs(hit.Point.X - middle.X), 0.1f, 0.16f);
            Assert.True(Bullet.TryHit(throat with { X = side }, Vector3.UnitX * -side, bot, out hit));
            Assert.True(fighter.Get<Health>()!.FindHitbox(hit.Collider, hit.Point, Vector3.UnitX * -side) is { _isHead: false });
        }
        Assert.Same(fighter, new BotSight().FindEnemy(bot, new() { [1] = fighter.Get<Health>()! }, 60, 50));
    }

    /// <summary>By shots past where a fighter's own head ends.</summary>
    [Fact]
    public void A_helmet_is_met_where_it_is_seen()
    {
        const int diver = 23;
        using var arena = new Arena();
        var foe = arena.Add(isPlayers: false, new Vector3(0, 0, 12), 0, "Kestrel");
        var fighter = arena.Add(isPlayers: false, Vector3.Zero, 1, "Kestrel");
        Assert.False(IsHeadMet());
        fighter.Get<CharacterViewWrapper>()!.CreateCostumeSkin(diver, isOwn: true);
        arena.Step(0.1f);
        Assert.True(IsHeadMet());

        // Whoever gets the body next wears no helmet.
        var head = fighter.FindDeep("HeadBox")!.Get<SphereCollider>()!;
        Network.Destroy(fighter);
        Assert.Equal(foe.FindDeep("HeadBox")!.Get<SphereCollider>()!.Radius, head.Radius, 0.001f);

        bool IsHeadMet()
        {
            var place = fighter.Get<AnimatorMonitor>()!.body!.Bone("Head")!.Position + new Vector3(0.175f, 0.18f, 5);
            return Bullet.TryHit(place, -Vector3.UnitZ, foe, out var hit) && fighter.Get<Health>()!.FindHitbox(hit.Collider, hit.Point, -Vector3.UnitZ) is { _isHead: true };
        }
    }

    /// <summary>By shots at the middle of his head from below: past his back, and through it.</summary>
    [Theory]
    [InlineData(-40, 0, 10)]
    [InlineData(0, 1, 20)]
    public void Who_bends_is_hit_in_the_head_from_behind_unless_his_back_hides_it(float pitch, float ahead, float degrees)
    {
        using var arena = new Arena();
        var foe = arena.Add(isPlayers: false, new Vector3(0, 0, 12), 0, "Kestrel");
        var fighter = arena.Add(isPlayers: false, Vector3.Zero, 1, "Kestrel");
        Bend(arena, fighter, pitch, ahead);

        var middle = MiddleOfHead(fighter.Get<AnimatorMonitor>()!.body!);
        foreach (var (rise, isHead) in (ReadOnlySpan<(float, bool)>)[(degrees, true), (65, false)])
        {
            var (up, level) = MathF.SinCos(float.DegreesToRadians(rise));
            var way = new Vector3(0, up, -level);
            Assert.True(Bullet.TryHit(middle - way * 1.2f, way, foe, out var hit));
            Assert.Equal(isHead, fighter.Get<Health>()!.FindHitbox(hit.Collider, hit.Point, way) is { _isHead: true });
        }
    }

    /// <summary>By shots from the side at the middle of his shins, which are far from each other then.</summary>
    [Fact]
    public void Who_runs_is_met_in_his_legs()
    {
        using var arena = new Arena();
        var foe = arena.Add(isPlayers: false, new Vector3(0, 0, 12), 0, "Kestrel");
        var fighter = arena.Add(isPlayers: false, Vector3.Zero, 1, "Kestrel");
        fighter.Get<CharacterLocomotion>()!.InputVector = Vector2.UnitY;
        arena.Step(1);
        var body = fighter.Get<AnimatorMonitor>()!.body!;
        for (var i = 0; i < 60; i++)
        {
            arena.World.Step(arena.Frame);
            foreach (var side in (ReadOnlySpan<string>)["Left", "Right"])
            {
                var shin = (body.Bone(side + "LowerLeg")!.Position + body.Bone(side + "Foot")!.Position) / 2;
                Assert.True(Bullet.TryHit(shin + new Vector3(5, 0, 0), -Vector3.UnitX, foe, out var hit, 6) && hit.Object.Transform.IsBelow(fighter.Transform), $"{side} leg in frame {i}");
            }
        }
    }

    /// <summary>Its frame stands out of the wall, but only bullets meet that.</summary>
    [Fact]
    public void Who_runs_against_the_wall_beside_a_door_slides_into_it()
    {
        using var arena = new Arena();
        arena.World.Content.Load<SceneObject>("Kit/Farm/Barn")!.Copy();
        var fighter = arena.Add(isPlayers: false, new Vector3(-2.6f, 0, 5.5f), 1, "Kestrel");
        fighter.Get<CharacterLocomotion>()!.Yaw = -160;
        fighter.Get<CharacterLocomotion>()!.InputVector = Vector2.UnitY;
        Assert.InRange(arena.Until(() => fighter.Transform.Position.Z > 6.5f), 0, 2);
    }

    /// <summary>He bends it low and aside while he runs.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    public void A_zombies_head_is_met_where_it_is_seen(float speed)
    {
        using var arena = new Arena();
        var player = arena.Add(isPlayers: false, new Vector3(0, 0, 12), 0, "Kestrel");
        var zombie = Network.CreateRoomObject("Characters/Match/Zombie", Vector3.Zero, Quaternion.Identity)!.Owner;
        zombie.Get<ZombieController>()!.Enabled = false;
        var body = zombie.GetInChildren<Animator>()!;
        body.SetFloat("Speed", speed);
        arena.Step(1);

        var middle = MiddleOfHead(body);
        foreach (var way in (ReadOnlySpan<Vector3>)[Vector3.UnitZ, -Vector3.UnitZ, Vector3.UnitX, -Vector3.UnitX])
        {
            Assert.True(Bullet.TryHit(middle - way * 10, way, player, out var hit));
            Assert.True(zombie.Get<Health>()!.FindHitbox(hit.Collider, hit.Point, way) is { _isHead: true });
        }
    }

    [Theory]
    [InlineData(-8, 0, "DieBack")]
    [InlineData(8, 0, "Die")]
    [InlineData(-8, 1, "Die")]
    public void A_shot_throws_him_away_from_who_fired_unless_he_runs(float killersPlace, float ahead, string fall)
    {
        using var arena = new Arena();
        var killer = arena.Add(isPlayers: false, new Vector3(0, 0, killersPlace), 0, "Kestrel");
        var fighter = arena.Add(isPlayers: false, Vector3.Zero, 1, "Kestrel", "Finch");
        var gun = fighter.Get<Inventory>()!.Held!;
        fighter.Get<CharacterLocomotion>()!.InputVector = new Vector2(0, ahead);
        arena.Step(0.5f);
        var health = fighter.Get<CharacterHealth>()!;
        health.TimeInvincibleAfterSpawn = 0;
        health.Damage(1000, fighter.Transform.Position, Vector3.UnitZ, 1, killer);
        arena.Step(0.2f);

        Assert.Equal(fall, fighter.Get<AnimatorMonitor>()!.body!.CurrentState());
        Assert.True(gun.thirdPersonObject!.IsActive);
    }

    [Theory]
    [InlineData(0.4f)]
    [InlineData(1)]
    public void Who_dies_before_a_wall_falls_where_there_is_room(float distance)
    {
        using var arena = new Arena();
        var wall = new SceneObject("Wall") { Layer = arena.World.Content.LayerOf("Map")!.Value };
        wall.Transform.Position = new Vector3(0, 1.5f, distance + 0.5f);
        wall.Add<BoxCollider>().Size = new Vector3(20, 3, 1);
        var killer = arena.Add(isPlayers: false, new Vector3(0, 0, -8), 0, "Kestrel");
        var fighter = arena.Add(isPlayers: false, Vector3.Zero, 1, "Kestrel");
        var health = fighter.Get<CharacterHealth>()!;
        health.TimeInvincibleAfterSpawn = 0;
        health.Damage(1000, fighter.Transform.Position, Vector3.UnitZ, 1, killer);
        arena.Step(1.5f);

        foreach (var name in (ReadOnlySpan<string>)["Head", "LeftHand", "RightHand", "LeftFoot", "RightFoot"])
        {
            var place = fighter.Get<AnimatorMonitor>()!.body!.Bone(name)!.Position;
            Assert.True(place.Z < distance, $"{name} is in the wall, at {place}");
        }
    }

    [Theory]
    [InlineData("Human")]
    [InlineData("Zombie")]
    public void The_dead_rest_on_the_ground(string person)
    {
        using var world = new GameWorld();
        for (var fall = 0; fall < 4; fall++)
            for (var pose = 0; pose < 2; pose++)
            {
                var body = world.World.Content.Load<SceneObject>($"Characters/People/{person}")!.Copy().Get<Animator>()!;
                body.SetInt("Fall", fall);
                body.SetInt("LastPose", pose);
                body.SetBool("Dead", true);
                world.Frames(120);
                foreach (var name in (ReadOnlySpan<string>)["Hips", "Chest", "LeftLowerArm", "RightLowerArm", "LeftHand", "RightHand", "LeftLowerLeg", "RightLowerLeg"])
                    Assert.True(body.Bone(name)!.Position.Y is > 0 and < 0.18f, $"{name} is {body.Bone(name)!.Position.Y} m up in {body.CurrentState()} {pose}");
            }
    }

    /// <summary>By a look up or down, or a run.</summary>
    private static void Bend(Arena arena, SceneObject fighter, float pitch, float ahead)
    {
        fighter.Get<LocalLookSource>()!.Pitch = pitch;
        fighter.Get<CharacterLocomotion>()!.InputVector = new Vector2(0, ahead);
        fighter.Get<CharacterLocomotion>()!.GetAbility<SpeedChange>()!.Start();
        arena.Step(1);
    }

    private static Vector3 MiddleOfHead(Animator body)
    {
        var head = body.Bone("Head")!;
        return head.Position + Vector3.Transform(new Vector3(0, 0.16f, 0), head.Rotation);
    }
}
