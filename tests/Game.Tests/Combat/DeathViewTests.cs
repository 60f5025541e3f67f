using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;

namespace Sixfold.Game.Tests.Combat;

/// <summary>What the player sees from his death to his next life.</summary>
public sealed class DeathViewTests : IDisposable
{
    private readonly Arena arena = new();
    private readonly Transform eye;
    private readonly SceneObject killer;

    public DeathViewTests()
    {
        eye = arena.World.Content.Load<SceneObject>("Characters/Match/Camera")!.Copy().Transform;
        arena.Add(isPlayers: true, Vector3.Zero, 0, "Kestrel");
        killer = arena.Add(isPlayers: false, new Vector3(0, 0, 10), 1, "Kestrel");
    }

    private Vector3 Head => killer.Transform.Position + new Vector3(0, 1.7f, 0);

    [Theory]
    [InlineData(4)]
    [InlineData(0.4f)]
    public void The_killer_is_seen_also_with_a_wall_at_his_back(float room)
    {
        var wall = new SceneObject("Wall") { Layer = arena.World.Content.LayerOf("Map")!.Value };
        wall.Transform.Position = new Vector3(0, 1.5f, 10 + room + 0.1f);
        wall.Add<BoxCollider>().Size = new Vector3(8, 3, 0.2f);
        Die();
        arena.Step(3);
        Assert.InRange(Vector3.Distance(Head, eye.Position), 1.1f, 2.1f);
        Assert.True(eye.Position.Z < 10 + room);
        Assert.True(Vector3.Dot(Vector3.Normalize(Head - eye.Position), eye.Forward) > 0.98f);
    }

    [Fact]
    public void The_view_stays_where_the_killer_falls()
    {
        Die();
        arena.Step(2);
        var place = killer.Transform.Position;
        killer.Get<Health>()!.ImmediateDeath();
        arena.Step(0.5f);
        killer.Get<CharacterRespawner>()!.PositioningMode = PositioningMode.None;
        killer.Get<CharacterLocomotion>()!.Teleport(new Vector3(40, 0, 40), Quaternion.Identity);
        killer.Get<CharacterRespawner>()!.Respawn();
        arena.Step(1);
        Assert.True(killer.Get<Health>()!.IsAlive());
        Assert.InRange(Vector3.Distance(place, eye.Position), 0, 3);
        Assert.True(Vector3.Dot(Vector3.Normalize(place - eye.Position), eye.Forward) > 0.9f);
    }

    public void Dispose() => arena.Dispose();

    private void Die()
    {
        var player = arena.World.Find<LocalPlayer>()!.Get<Health>()!;
        player.Damage(1000, player.Transform.Position, Vector3.Zero, 0, killer);
        Assert.False(player.IsAlive());
    }
}
