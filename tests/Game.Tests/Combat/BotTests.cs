using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;

namespace Sixfold.Game.Tests.Combat;

public sealed class BotTests
{
    [Fact]
    public void A_bot_sees_with_eyes()
    {
        using var yard = new Yard();
        var viewer = yard.Enter(0, x: 15, z: 15);
        var enemy = yard.Enter(1, x: 15, z: 5);
        var friend = yard.Enter(0, x: 17, z: 5);
        Assert.Equal(enemy, See());
        Assert.Null(See(range: 9.9f));

        viewer.Get<CharacterLocomotion>()!.Yaw = 50;
        Assert.Null(See());
        Assert.Equal(enemy, See(angle: 51));
        viewer.Get<CharacterLocomotion>()!.Yaw = 0;

        // The wall's right edge hides the enemy's head from the bot's left eye only.
        yard.Wall(x: 14.4f, z: 7, width: 1);
        Assert.Null(See());
        enemy.Get<CharacterLocomotion>()!.Teleport(new Vector3(17.5f, 0, 5), Quaternion.Identity);
        friend.Get<CharacterLocomotion>()!.Teleport(new Vector3(15, 0, 18), Quaternion.Identity);
        yard.Seconds(0.1f);
        Assert.Equal(enemy, See());

        enemy.Get<Health>()!.ImmediateDeath();
        Assert.Null(See());

        SceneObject? See(float angle = 45, float range = 40) =>
            new BotSight().FindEnemy(viewer, viewer.Get<AIShooterAgent>()!.EnemyList, angle, range);
    }

    /// <summary>Whoever shoots past a thing, and isn't seen there, stands in the air beside it without any risk.</summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(0.78f, true)]
    public void It_sees_past_a_thing_as_bullets_fly(float aside, bool isSeen)
    {
        using var yard = new Yard();
        var bot = yard.Enter(0, x: 15, z: 15);
        var enemy = yard.Enter(1, x: 15, z: 5);
        yard.World.Content.Load<SceneObject>("Kit/Farm/Tractor")!.Copy().Transform.Position = new Vector3(15 - aside, 0, 7);
        yard.Seconds(0.1f);
        Assert.True(Physics.LineCast(bot.Transform.Position + BotSight.Eyes, enemy.Transform.Position + BotSight.Eyes, out _, yard.World.Content.LayerMask("Map")));
        Assert.Equal(isSeen, new BotSight().FindEnemy(bot, bot.Get<AIShooterAgent>()!.EnemyList, 45, 40) is not null);
    }

    [Fact]
    public void A_hit_from_behind_turns_it_round()
    {
        using var yard = new Yard();
        var bot = yard.Enter(0, x: 15, z: 5, thinks: true);
        var enemy = yard.Enter(1, x: 15, z: 15);
        yard.Seconds(0.5f);
        Assert.True(Ahead() < 0.3f, "It looks round without any reason.");

        bot.Get<Health>()!.Damage(5, bot.Transform.Position, -Vector3.UnitZ, 0, enemy);
        yard.Seconds(0.7f);
        Assert.True(Ahead() > 0.95f, "It goes on as if nobody had shot.");
        yard.Seconds(4);
        Assert.True(enemy.Get<Health>()!.HealthValue < 100, "It doesn't fight back.");

        float Ahead() => Vector3.Dot(bot.Transform.Forward, Vector3.Normalize(enemy.Transform.Position - bot.Transform.Position));
    }

    [Fact]
    public void Who_is_hurt_backs_into_cover_with_the_eyes_on_his_foe()
    {
        using var yard = new Yard();
        yard.Wall(x: 12, z: 13, width: 3);
        var enemy = yard.Enter(1, x: 15, z: 0);
        var bot = yard.Enter(0, x: 15, z: 15, thinks: true);
        yard.Seconds(1.5f);
        bot.Get<Health>()!.Damage(70, bot.Transform.Position, Vector3.UnitZ, 0, enemy);
        var way = 0f;
        for (var time = 0f; time < 2.5f; time += 1 / 30f)
        {
            yard.Seconds(0.01f);
            if (bot.Get<BehaviorTree>()!.RunningTask is not TakeCover)
                continue;
            way += bot.Get<CharacterMover>()!.Velocity.Length() / 30;
            Assert.InRange(bot.Transform.AngleTo((enemy.Transform.Position - bot.Transform.Position) with { Y = 0 }), 0, 30);
        }
        Assert.True(way > 2, "It stays where it is shot at.");
        Assert.True(Physics.LineCast(enemy.Transform.Position + BotSight.Eyes, bot.Transform.Position + Vector3.UnitY, out _, yard.World.Content.LayerMask("Map")));
    }

    [Fact]
    public void A_foe_beside_it_counts_more_than_one_far_off()
    {
        using var yard = new Yard();
        yard.Enter(1, x: 15, z: -8);
        var near = yard.Enter(1, x: 12, z: 10);
        var bot = yard.Enter(0, x: 15, z: 15, thinks: true);
        var first = new List<SceneObject>();
        NamedEvents.Register(bot, CharacterEvents.DealDamage, (float _, bool _, bool _, SceneObject victim) => first.Add(victim));
        yard.Seconds(5);
        Assert.Equal(near, first[0]);
    }

    [Fact]
    public void Of_two_foes_it_goes_now_for_one_and_now_for_the_other()
    {
        using var yard = new Yard();
        var bot = yard.Enter(0, x: 15, z: 15);
        yard.Enter(1, x: 14, z: 5);
        yard.Enter(1, x: 16, z: 5);
        var chosen = new HashSet<SceneObject?>();
        for (var life = 0; life < 20; life++)
        {
            NamedEvents.Execute(bot, CharacterEvents.Respawn);
            chosen.Add(new BotSight().FindEnemy(bot, bot.Get<AIShooterAgent>()!.EnemyList, 45, 40));
        }
        Assert.Equal(2, chosen.Count);
        Assert.DoesNotContain(null, chosen);
    }

    /// <summary>Seen from the corner of its eye as it walks by.</summary>
    [Fact]
    public void It_turns_like_a_body_and_fires_where_it_looks()
    {
        using var yard = new Yard();
        var enemy = yard.Enter(1, x: 15, z: 5);
        var bot = yard.Enter(0, x: 15, z: 15, yaw: 60, thinks: true);
        var character = bot.Get<CharacterLocomotion>()!;
        var gun = (ShootableWeapon)bot.Get<Inventory>()!.Held!.Action!;
        var (yaw, rounds, shots) = (character.Yaw, gun.ClipRemaining, 0);
        for (var time = 0f; time < 6 && enemy.Get<Health>()!.IsAlive(); time += 1 / 30f)
        {
            yard.Seconds(0.01f);
            Assert.InRange(MathF.Abs(MathF.IEEERemainder(character.Yaw - yaw, 360)), 0, 400 / 30f + 0.1f);
            if (gun.ClipRemaining < rounds)
            {
                shots++;
                Assert.InRange(bot.Transform.AngleTo((enemy.Transform.Position - bot.Transform.Position) with { Y = 0 }), 0, 15);
            }
            (yaw, rounds) = (character.Yaw, gun.ClipRemaining);
        }
        Assert.True(shots > 3);
    }

    [Fact]
    public void On_a_slow_machine_it_fires_in_every_frame_in_which_a_shot_is_due()
    {
        using var yard = new Yard();
        var bot = yard.Enter(0, 0, 0, thinks: true);
        yard.Enter(1, 0, -6).Get<Health>()!.Invincible = true;
        yard.Seconds(1.5f);
        var gun = (ShootableWeapon)bot.Get<Inventory>()!.Held!.Action!;
        var (rounds, inARow, most) = (gun.ClipRemaining, 0, 0);
        for (var i = 0; i < 16; i++)
        {
            yard.World.Step(0.15f);
            inARow = gun.ClipRemaining < rounds ? inARow + 1 : 0;
            (rounds, most) = (gun.ClipRemaining, Math.Max(most, inARow));
        }
        Assert.True(most >= 4, $"{most} shots in a row");
    }

    [Fact]
    public void Who_dies_on_his_way_lies_where_he_fell()
    {
        using var yard = new Yard();
        var bot = yard.Enter(0, x: 15, z: 15, thinks: true);
        bot.Get<NavAgent>()!.Destination = new Vector3(15, 0, -15);
        yard.Seconds(1);
        Assert.True(bot.Get<CharacterMover>()!.Velocity.Length() > 2);

        var place = bot.Transform.Position;
        bot.Get<Health>()!.ImmediateDeath();
        yard.Seconds(2);
        Assert.InRange(Vector3.Distance(place, bot.Transform.Position), 0, 1);
    }

    [Fact]
    public void With_nobody_about_it_fills_its_magazine()
    {
        using var yard = new Yard();
        var bot = yard.Enter(0, x: 15, z: 5);
        var gun = (ShootableWeapon)bot.Get<Inventory>()!.Held!.Action!;
        yard.Seconds(0.5f);
        Assert.True(bot.Get<CharacterLocomotion>()!.GetAbility<Use>()!.Start());
        Assert.True(gun.CanReload);

        bot.Get<BehaviorTree>()!.Enabled = true;
        yard.Seconds(4);
        Assert.False(gun.CanReload);
    }
}
