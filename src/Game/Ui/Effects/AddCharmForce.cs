using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>
/// Lets a charm hang rigidly from its weapon: takes the physics from all links of its chain.
/// Only for whoever builds on the game, which itself uses <c>WeaponDecoration</c>.
/// </summary>
public sealed class AddCharmForce : Component
{
    protected override void OnCreate()
    {
        foreach (var link in (Transform.Parent ?? Transform).Children.ToArray())
        {
            link.Get<Joint>().Destroy();
            link.Get<RigidBody>().Destroy();
        }
        this.Destroy();
    }
}
