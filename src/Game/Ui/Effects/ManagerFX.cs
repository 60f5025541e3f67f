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
    /// <summary>So many explosions of one player may be heard of before what explodes.</summary>
    private const int MostAhead = 2;

    private static readonly PerWorld<ManagerFX?> _instance = new();

    /// <summary>What others have thrown, less what has exploded of it, by actor number.</summary>
    private readonly Dictionary<int, int> expected = [];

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

    /// <summary>Another player has thrown something that will explode. Without that he could let the level flash all the time.</summary>
    public void Expect(Player thrower) => expected[thrower.ActorNumber] = expected.GetValueOrDefault(thrower.ActorNumber) + 1;

    [RemoteCall(FromAnyone = true, IsUrgent = true, MostASecond = 6)]
    public void PlayExposionEffectRPC(Vector3 position, Vector3 normal, Vector3 normalizedGravity, Player sender)
    {
        var left = expected.GetValueOrDefault(sender.ActorNumber);
        if (left <= -MostAhead)
            return;
        expected[sender.ActorNumber] = left - 1;
        explosionEffect.Spawn(position, normal, normalizedGravity);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (!_instance.Value.Exists())
            _instance.Value = this;
    }
}
