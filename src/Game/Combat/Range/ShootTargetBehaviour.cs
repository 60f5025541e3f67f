using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>A target that flies to pieces when it is hit hard enough. Taken from the pool again, it is whole.</summary>
public sealed class ShootTargetBehaviour : DIBehaviour
{
    /// <summary>It breaks at the first hit that leaves no more of it than this share.</summary>
    private const float Whole = 0.75f;

    /// <summary>How hard the pieces fly apart.</summary>
    private const float Burst = 100;

    public bool useRigidbody = true;
    public List<RigidBody> pieces = [];

    private readonly List<(Vector3 Position, Quaternion Rotation)> piecesStart = [];
    private ShootTargetHealth? health;
    private bool destroy;

    /// <summary>Once, when it breaks.</summary>
    public event Action? OnDie;

    /// <summary>Bound to <see cref="Health.OnDamageEvent"/>.</summary>
    public void OnDamage(float amount, Vector3 position, Vector3 force, SceneObject? attacker)
    {
        if (destroy || health is null || health.HealthValue > health.MaxHealthValue * Whole)
            return;
        destroy = true;
        if (useRigidbody)
        {
            foreach (var piece in pieces)
            {
                piece.IsKinematic = false;
                piece.AddForce(URandom.visual.insideUnitSphere * Burst);
            }
        }
        OnDie?.Invoke();
        Dispatch(NotificationType.ShootTargetWasDestroyed);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        health = Get<ShootTargetHealth>();
        foreach (var piece in pieces)
            piecesStart.Add((piece.Transform.LocalPosition, piece.Transform.LocalRotation));
    }

    protected override void OnEnable()
    {
        destroy = false;
        health?.Heal(health.MaxHealthValue);
        if (!useRigidbody)
            return;
        for (var i = 0; i < pieces.Count; i++)
        {
            pieces[i].IsKinematic = true;
            (pieces[i].Velocity, pieces[i].AngularVelocity) = (Vector3.Zero, Vector3.Zero);
            (pieces[i].Transform.LocalPosition, pieces[i].Transform.LocalRotation) = piecesStart[i];
        }
    }
}
