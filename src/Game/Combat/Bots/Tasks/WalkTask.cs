using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>A walk without an enemy. It ends when an enemy is seen or hits the bot.</summary>
public abstract class WalkTask : FighterTask
{
    /// <summary>Degrees a second in which the body turns to where it goes.</summary>
    private protected const float TurnSpeed = 120;

    private bool isListening;
    private long damageFrame = -1;

    /// <summary>Degrees to each side.</summary>
    public float fieldOfViewAngle = 60;

    /// <summary>Metres a second.</summary>
    public SharedVariable<float> speed = new(4);

    /// <summary>Metres.</summary>
    public SharedVariable<float> LookRange = new(40);

    public SharedVariable<SceneObject?> Target = new();

    /// <summary>The character that hit the bot last; null when none has since the walk began.</summary>
    protected SceneObject? Attacker { get; private set; }

    /// <summary>An enemy hit in this frame or the one before.</summary>
    protected bool IsAttacked =>
        damageFrame >= Time.FrameCount - 1 && Target.IsShared && Attacker.Exists() && BotSight.IsEnemy(Owner, Attacker);

    protected override void OnStart()
    {
        StopStrafing();
        Target.Value = null;
        (Attacker, damageFrame) = (null, -1);
        if (isListening)
            return;
        isListening = true;
        NamedEvents.Register(Owner, CharacterEvents.Damage, OnDamage);
        NamedEvents.Register(Owner, CharacterEvents.Death, OnDeath);
    }

    protected internal override void OnReset()
    {
        NamedEvents.Unregister(Owner, CharacterEvents.Damage, OnDamage);
        NamedEvents.Unregister(Owner, CharacterEvents.Death, OnDeath);
        (isListening, Attacker, damageFrame) = (false, null, -1);
    }

    protected virtual void OnDied() { }

    private void OnDamage(float amount, Vector3 position, Vector3 force, SceneObject? attacker) => (damageFrame, Attacker) = (Time.FrameCount, attacker);

    private void OnDeath(Vector3 position, Vector3 force, SceneObject? attacker)
    {
        damageFrame = -1;
        OnDied();
    }
}
