using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Tests.Core;
using Sixfold.Game.Tests.Players;
using Sixfold.Game.Ui;
using Sixfold.Online.Rooms;
using Sixfold.Server.Tests;

namespace Sixfold.Game.Tests.Ui;

[Collection(nameof(Alone))]
public sealed class EffectTests(PatientServer server) : IClassFixture<PatientServer>
{
    [Fact]
    public void Explosions_are_seen_by_the_others()
    {
        using var game = new GameWorld().Start();
        game.EnterRoom(server, "explosions");
        game.World.Content.Load<SceneObject>("Effects/ManagerFX")!.Copy();
        using var other = new RoomPlayer(server, "thrower").Connect().Join("explosions");
        var view = other.Client.AddSceneView(900, new RoomPlayer.Item(other));

        other.Client.Call(view, nameof(ManagerFX.PlayExposionEffectRPC), CallTarget.Others, new Vector3(1, 2, 3), Vector3.UnitY, -Vector3.UnitY);
        SceneObject? seen = null;
        game.Until(other, () => (seen = game.World.Find("Explosion")) is not null);
        Assert.Equal(new Vector3(1, 2, 3), seen!.Transform.Position);
        var blast = seen.Get<AudioSource>()!;
        Assert.True(blast.IsPlaying);
        var first = blast.Clip;
        game.Frames(200);
        Assert.False(seen.IsActive);

        // Whoever throws nothing lets nothing explode for long.
        for (var time = 0; time < 4; time++)
            other.Client.Call(view, nameof(ManagerFX.PlayExposionEffectRPC), CallTarget.Others, new Vector3(time, 2, 3), Vector3.UnitY, -Vector3.UnitY);
        game.Until(other, () => seen.IsActive);
        Assert.NotSame(first, blast.Clip);
        other.Client.SetPlayerProperties(new Dictionary<string, object?> { ["said"] = 1 });
        game.Until(other, () => Network.Client.CurrentRoom!.Players.Any(static player => player.Properties.ContainsKey("said")));
        Assert.Equal(1, game.World.FindAll<AudioSource>().Count(static sound => sound.Owner.Name == "Explosion"));
        game.Frames(200);

        ManagerFX.Instance.PlayExplosionEffect(new Vector3(4, 5, 6), Vector3.UnitY, -Vector3.UnitY);
        game.Until(other, () => other.Arguments.Count > 0);
        Assert.Equal([new Vector3(4, 5, 6), Vector3.UnitY, -Vector3.UnitY], other.Arguments[0]);
        Assert.False(seen.IsActive);
    }

    [Fact]
    public void A_knife_leaves_its_arc_for_a_moment()
    {
        using var game = new ViewWorld();
        var arc = ObjectPool.Take(game.World.Content.Load<SceneObject>("Effects/KnifeTrail")!, default, Quaternion.Identity);
        var trail = arc.Get<KnifeTrail>()!;
        trail.StartRoutine(trail.FadeOut());
        game.Frames(2);
        Assert.True(arc.IsActive);
        game.Frames(3);
        Assert.False(arc.IsActive);
    }

    [Fact]
    public void A_charm_without_physics_hangs_rigidly()
    {
        using var game = new ViewWorld(("Charm.xml", """
            <Object name="Charm">
              <Object name="Ring"><RigidBody/><BallJoint/></Object>
              <Object name="Stone"><RigidBody/><BallJoint connectedBody="#Ring"/><AddCharmForce/></Object>
            </Object>
            """));
        var charm = game.World.Content.Load<SceneObject>("Charm")!.Copy();
        Assert.Empty(charm.GetAllInChildren<RigidBody>());
        Assert.Empty(charm.GetAllInChildren<Joint>());
        Assert.Null(charm.GetInChildren<AddCharmForce>());
        game.Frames(5);
    }

    [Fact]
    public void A_casing_goes_back_once_it_has_come_down()
    {
        using var game = new ViewWorld();
        var shell = ObjectPool.Take(game.World.Content.Load<SceneObject>("Effects/Shell")!, default, Quaternion.Identity);
        game.Frames(10);
        Assert.Equal(1, shell.Get<ParticleSystem>()!.Count);
        game.Frames(40);
        Assert.False(shell.IsActive);
    }
}
