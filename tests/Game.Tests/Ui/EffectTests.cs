using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Ui;

public sealed class EffectTests
{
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
        Assert.DoesNotContain(game.Errors, e => !e.Contains("GameLoader"));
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
