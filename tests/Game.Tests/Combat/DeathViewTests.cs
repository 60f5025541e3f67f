using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;

namespace Sixfold.Game.Tests.Combat;

/// <summary>What the player sees from death to the next life.</summary>
public sealed class DeathViewTests : IDisposable
{
    private readonly Arena arena = new();
    private readonly Transform eye;
    private SceneObject killer;

    public DeathViewTests()
    {
        eye = arena.World.Content.Load<SceneObject>("Characters/Match/Camera")!.Copy().Transform;
        arena.Add(isPlayers: true, Vector3.Zero, 0, "Kestrel");
        killer = arena.Add(isPlayers: false, new Vector3(0, 0, 10), 1, "Kestrel");
    }

    [Theory]
    [InlineData(4)]
    [InlineData(0.4f)]
    public void The_killer_stands_free_above_the_cards_also_with_a_wall_at_his_back(float room)
    {
        Build(new Vector3(0, 1.5f, 10 + room + 0.1f), new Vector3(8, 3, 0.2f));
        Die();
        arena.Step(3);
        Assert.True(eye.Position.Z < 10 + room);
        var feet = OnScreen(killer.Transform.Position);
        var head = OnScreen(killer.Transform.Position + new Vector3(0, 1.8f, 0));
        Assert.InRange(feet.Y, -0.45f, 0);
        Assert.InRange(head.Y, 0.4f, 0.8f);
        Assert.InRange(feet.X, -0.2f, 0.2f);
    }

    [Theory]
    [InlineData(0, 10)]
    [InlineData(0, 3)]
    [InlineData(6, -8)]
    public void The_players_body_lies_in_the_picture_before_the_view_turns_to_the_killer(float x, float z)
    {
        killer.Get<CharacterLocomotion>()!.Teleport(new Vector3(x, 0, z), Quaternion.Identity);
        Die();
        arena.Step(0.3f);
        var view = arena.World.Find<LocalPlayerDeathObject>()!.Owner;
        for (var i = 0; i < 12; i++)
        {
            foreach (var part in (string[])["Head", "Hips", "LeftFoot", "RightFoot"])
            {
                var at = OnScreen(view.FindDeep(part)!.Transform.Position);
                Assert.True(MathF.Abs(at.X) < 0.8f && MathF.Abs(at.Y) < 0.6f, $"{part} at {at}");
            }
            arena.Step(1 / 30f);
        }
        arena.Step(1);
        Assert.InRange(MathF.Abs(OnScreen(killer.Transform.Position).X), 0, 0.2f);
    }

    [Theory]
    [InlineData(-1.7f, false)]
    [InlineData(11.3f, true)]
    public void Low_cover_hides_nobody_who_has_fallen(float cover, bool isKiller)
    {
        Build(new Vector3(0, 0.55f, cover), new Vector3(8, 1.1f, 0.2f));
        Die();
        arena.Step(0.6f);
        if (isKiller)
        {
            arena.Step(1.5f);
            killer.Get<Health>()!.ImmediateDeath();
            arena.Step(1);
        }
        var fallen = isKiller ? killer : arena.World.Find<LocalPlayerDeathObject>()!.Owner;
        var middle = fallen.FindDeep("Hips")!.Transform.Position + new Vector3(0, 0.15f, 0);
        Assert.False(Physics.LineCast(eye.Position, middle, out _, arena.World.Content.LayerMask("Map")));
    }

    [Fact]
    public void The_view_passes_through_no_wall()
    {
        // Corn behind the dead player, and a house between player and killer.
        Build(new Vector3(0, 1.5f, -1.2f), new Vector3(8, 3, 1));
        Build(new Vector3(0, 1.5f, 5), new Vector3(12, 3, 4));
        Die();
        for (var i = 0; i < 180; i++)
        {
            arena.Step(1 / 60f);
            Assert.Equal(0, Physics.OverlapSphere(eye.Position, 0.1f, new Collider?[1], arena.World.Content.LayerMask("Map")));
        }
        Assert.InRange(Vector3.Distance(killer.Transform.Position, eye.Position), 0, 4);
    }

    /// <summary>Neither on its way behind him, who looks at the player, nor when he turns around at once, as one with a bad connection does.</summary>
    [Fact]
    public void The_view_doesnt_fly_through_the_killer()
    {
        killer.Transform.Rotation = Quaternion.Identity;
        Die();
        var nearest = float.PositiveInfinity;
        for (var i = 0; i < 300; i++)
        {
            if (i == 200)
                killer.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI);
            arena.Step(1 / 60f);
            nearest = Math.Min(nearest, Vector3.Distance(eye.Position, killer.Transform.Position + new Vector3(0, 1.7f, 0)));
        }
        Assert.InRange(nearest, 1, 4);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_view_stays_with_a_killer_who_falls_and_then_shows_the_players_own_body(bool comesBack)
    {
        Die();
        arena.Step(2);
        var place = killer.Transform.Position;
        killer.Get<Health>()!.ImmediateDeath();
        arena.Step(1);
        AssertShown(place);

        if (comesBack)
        {
            // As another client tells it. The respawner would take the killer for the player, whose next life ends the view.
            killer.Get<CharacterLocomotion>()!.Teleport(new Vector3(40, 0, 40), Quaternion.Identity);
            NamedEvents.Execute(killer, CharacterEvents.Respawn);
        }
        else
        {
            killer.SetActive(false);
        }
        arena.Step(1);
        Assert.Equal(comesBack, killer.Get<Health>()!.IsAlive());
        AssertShown(arena.World.Find<LocalPlayerDeathObject>()!.Transform.Position);
    }

    /// <summary>His grenade kills after he has fallen himself, in a match in which the player died before.</summary>
    [Fact]
    public void The_view_shows_a_killer_who_had_fallen_before()
    {
        Die();
        arena.Step(3);
        var respawner = arena.World.Find<LocalPlayer>()!.Get<Respawner>()!;
        respawner.PositioningMode = PositioningMode.None;
        respawner.Respawn();
        killer = arena.Add(isPlayers: false, new Vector3(-25, 0, 0), 1, "Kestrel");
        killer.Get<Health>()!.ImmediateDeath();
        arena.Step(1.5f);
        Die();
        arena.Step(3);
        AssertShown(killer.FindDeep("Hips")!.Transform.Position);
    }

    public void Dispose() => arena.Dispose();

    private void Build(Vector3 place, Vector3 size)
    {
        var wall = new SceneObject("Wall") { Layer = arena.World.Content.LayerOf("Map")!.Value };
        wall.Transform.Position = place;
        wall.Add<BoxCollider>().Size = size;
    }

    private void AssertShown(Vector3 place)
    {
        Assert.InRange(Vector3.Distance(place, eye.Position), 0, 4);
        Assert.InRange(OnScreen(place).Y, -0.45f, 0.5f);
    }

    /// <summary>From -1 at the lower edge to 1 at the upper one, and as far to the side.</summary>
    private Vector2 OnScreen(Vector3 point)
    {
        var way = point - eye.Position;
        var half = MathF.Tan(float.DegreesToRadians(eye.Get<Camera>()!.fieldOfView / 2));
        return new Vector2(Vector3.Dot(way, eye.Right), Vector3.Dot(way, eye.Up)) / (Vector3.Dot(way, eye.Forward) * half);
    }

    private void Die()
    {
        var player = arena.World.Find<LocalPlayer>()!.Get<Health>()!;
        player.Damage(1000, player.Transform.Position, Vector3.Zero, 0, killer);
        Assert.False(player.IsAlive());
    }
}
