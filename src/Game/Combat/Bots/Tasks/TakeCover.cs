using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>
/// Walks backwards out of the target's sight while the magazine is changed, or when little health is left; turning away from the enemy
/// would be deadly. Fails at once when there is no need to hide, or no place near.
/// </summary>
public sealed class TakeCover : FighterTask
{
    private const int Directions = 10;

    /// <summary>Height above the ground of what the cover has to hide.</summary>
    private const float ChestHeight = 1.2f;

    /// <inheritdoc cref="LookTo.angularSpeed"/>
    private const float TurnShare = 5;

    public SharedVariable<SceneObject?> Target = new();

    /// <summary>Metres to the farthest place it goes to.</summary>
    public float reach = 7;

    /// <summary>Metres a second. Legs go backwards no faster.</summary>
    public float speed = 3.5f;

    /// <summary>Health below which it would rather hide.</summary>
    public float fear = 35;

    /// <summary>Seconds that it stays at most.</summary>
    public float patience = 2.5f;

    /// <summary>Seconds until the fear comes back.</summary>
    public float courage = 10;

    private Reload? reload;
    private Vector3? place;
    private double fearlessUntil;
    private float time;
    private bool isAfraid;

    private bool IsReloading => reload is { IsActive: true };

    protected override void OnStart()
    {
        reload ??= Locomotion?.GetAbility<Reload>();
        time = 0;
        isAfraid = Health is { } health && health.HealthValue < fear && Time.Now > fearlessUntil;
        place = (IsReloading || isAfraid) && Target.Value.Exists() ? FindCover(Target.Value.Transform.Root.Position + BotSight.Eyes) : null;
        if (isAfraid)
            fearlessUntil = Time.Now + courage;
        if (place is { } cover)
        {
            StopStrafing();
            WalkTo(cover, speed, 0);
        }
    }

    protected override TreeStatus OnUpdate()
    {
        if (place is null || IsDead)
            return TreeStatus.Failure;
        time += Delta;
        if (Target.Value.Exists())
            Transform.TurnTowards(Target.Value.Transform.Position, TurnShare, Delta);
        return time < patience && (IsReloading || isAfraid) ? TreeStatus.Running : TreeStatus.Success;
    }

    /// <summary>The nearest place that can't be seen from these eyes.</summary>
    private Vector3? FindCover(Vector3 eyes)
    {
        var (from, turn) = (Transform.Position, MathF.Atan2(Transform.Forward.X, Transform.Forward.Z));
        for (var distance = reach / 2; distance <= reach; distance += reach / 2)
            for (var i = 0; i < Directions; i++)
            {
                var (sin, cos) = MathF.SinCos(turn + (i + 0.5f) * MathF.Tau / Directions);
                if (Navigation.Nearest(from + new Vector3(sin, 0, cos) * distance, 0.6f, out var ground) && Navigation.IsReachable(from, ground)
                    && Bullet.TryStop(eyes, ground + new Vector3(0, ChestHeight, 0), shooter: null, out _, Owner.World.Content.LayerMask("Map", "Props")))
                    return ground;
            }
        return null;
    }
}
