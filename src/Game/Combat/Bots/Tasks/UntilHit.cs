using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>
/// Runs its task until an enemy hits the bot, and makes that one the target. That ends in failure; otherwise the task's own result counts.
/// </summary>
public sealed class UntilHit : TreeGroup
{
    public SharedVariable<SceneObject?> Target = new();

    private SceneObject? attacker;
    private bool isListening;

    internal override (int Least, int Most) Room => (1, 1);

    protected override void OnStart()
    {
        attacker = null;
        if (isListening)
            return;
        isListening = true;
        NamedEvents.Register(Owner, CharacterEvents.Damage, OnDamage);
    }

    protected override TreeStatus OnUpdate()
    {
        if (!attacker.Exists() || !BotSight.IsEnemy(Owner, attacker))
            return Tasks[0].Step();
        Target.Value = BotSight.AimPart(attacker);
        return TreeStatus.Failure;
    }

    protected internal override void OnReset()
    {
        NamedEvents.Unregister(Owner, CharacterEvents.Damage, OnDamage);
        (isListening, attacker) = (false, null);
    }

    private void OnDamage(float amount, Vector3 position, Vector3 force, SceneObject? by) => attacker = by;
}
