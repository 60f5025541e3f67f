using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>A blow with the hands. It misses a target that has stepped back before it lands.</summary>
public sealed class Strike : TreeTask
{
    public SharedVariable<SceneObject?> Target = new();

    public float damage = 10;

    /// <summary>Metres.</summary>
    public float reach = 1.9f;

    /// <summary>Seconds until it lands.</summary>
    public float hitTime = 0.5f;

    /// <summary>Seconds until the next one.</summary>
    public float length = 1.2f;

    private float time;
    private bool hasLanded;

    protected override void OnStart()
    {
        (time, hasLanded) = (0, false);
        Owner.GetInChildren<Animator>()?.SetTrigger("Use");
        NamedEvents.Execute(Owner, CharacterEvents.Strike);
    }

    protected override TreeStatus OnUpdate()
    {
        time += Delta;
        if (!hasLanded && time >= hitTime)
        {
            hasLanded = true;
            Land();
        }
        return time < length ? TreeStatus.Running : TreeStatus.Success;
    }

    private void Land()
    {
        if (!Target.Value.Exists() || Target.Value.Get<Health>() is not { } health || !health.IsAlive())
            return;
        if (Transform.CanTouch(health.Transform, reach) && Vector3.Dot(health.Transform.Position - Transform.Position, Transform.Forward) > 0)
            health.Damage(damage, health.Transform.Position, Transform.Forward, 1, Owner);
    }
}
