using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>
/// Something a character does for a while, such as a jump or a reload. <see cref="CharacterLocomotion"/> owns one of each kind and
/// calls the hooks in the order in which they stand here. An ability lives as long as the object, through all its matches.
/// </summary>
public abstract class Ability
{
    private CharacterLocomotion? locomotion;

    public CharacterLocomotion Locomotion => locomotion ?? throw new InvalidOperationException($"{GetType().Name} belongs to no character yet.");

    /// <summary>The character that has the ability.</summary>
    public SceneObject Owner => Locomotion.Owner;

    /// <summary>Its place among the character's abilities. Those before others are asked first.</summary>
    public int Index { get; private set; }

    public bool IsActive { get; internal set; }

    /// <summary>One that is switched off doesn't start. Every match begins with all of them on.</summary>
    public bool Enabled { get; set; } = true;

    /// <summary>What is switched on at the character, its hands and its camera while the ability is active; empty for nothing.</summary>
    public virtual string State => GetType().Name;

    /// <summary>The button that starts it; empty when only code does.</summary>
    public virtual string InputName => "";

    public virtual AbilityInput Input => AbilityInput.Press;

    /// <summary>Once, when the character first comes to life.</summary>
    protected internal virtual void OnCreate() { }

    public virtual bool CanStartAbility() => true;

    /// <summary>Asked while active: whether another ability that wants to start is refused.</summary>
    public virtual bool ShouldBlockAbilityStart(Ability starting) => false;

    /// <summary>The last chance to refuse a start, after all active abilities have agreed.</summary>
    protected internal virtual bool AbilityWillStart() => true;

    /// <summary>Asked while active: whether this ability stops so that another can start.</summary>
    public virtual bool ShouldStopActiveAbility(Ability starting) => false;

    protected internal virtual void AbilityStarted() { }

    /// <summary>Each frame while active.</summary>
    protected internal virtual void Update() { }

    /// <summary>Each fixed step while active, before the character moves.</summary>
    protected internal virtual void ApplyPosition() { }

    /// <summary>Not asked when it is forced to stop, as by death.</summary>
    public virtual bool CanStopAbility() => true;

    /// <param name="force">The stop couldn't be refused: the character died or left the match, or the caller insisted.</param>
    protected internal virtual void AbilityStopped(bool force) { }

    /// <summary>Called for a new match and on the return to the pool: forget what belonged to the last life.</summary>
    protected internal virtual void Reset() { }

    /// <summary>True when the ability has started.</summary>
    public bool Start() => Locomotion.TryStartAbility(this);

    public bool Stop(bool force = false) => Locomotion.TryStopAbility(this, force);

    internal void Join(CharacterLocomotion character, int index)
    {
        (locomotion, Index) = (character, index);
        OnCreate();
    }
}
