using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Ui;

/// <summary>
/// Shows explosions to the other players. Each level holds one with a view; one that is made on demand can't reach anybody.
/// </summary>
public sealed class ManagerFX : DIPhotonBehaviour
{
    private static readonly PerWorld<ManagerFX?> _instance = new();

    public EffectSpawn explosionEffect = new();

    /// <summary>Null in a level without a <see cref="ManagerFX"/> of its own.</summary>
    public SurfaceMarks? bulletHoles;

    /// <inheritdoc cref="bulletHoles"/>
    public SurfaceMarks? scorches;

    public static ManagerFX Instance => _instance.Value.Exists() ? _instance.Value : _instance.Value = new SceneObject("ManagerFX").Add<ManagerFX>();

    /// <summary>Shows an explosion to all other clients, without harm. The thrower's client shows its own.</summary>
    /// <param name="position">In the world.</param>
    /// <param name="normal">Of the surface it lies on.</param>
    /// <param name="normalizedGravity">Which way things fall.</param>
    public void PlayExplosionEffect(Vector3 position, Vector3 normal, Vector3 normalizedGravity)
    {
        if (View is { } view)
            view.Call(nameof(PlayExposionEffectRPC), CallTarget.Others, position, normal, normalizedGravity);
        else
            Log.Warning("This level has no ManagerFX of its own: nobody else sees the explosion.");
    }

    [RemoteCall(FromAnyone = true, IsUrgent = true, MostASecond = 6)]
    public void PlayExposionEffectRPC(Vector3 position, Vector3 normal, Vector3 normalizedGravity) =>
        explosionEffect.Spawn(position, normal, normalizedGravity);

    protected override void OnEnable()
    {
        base.OnEnable();
        if (!_instance.Value.Exists())
            _instance.Value = this;
    }
}
