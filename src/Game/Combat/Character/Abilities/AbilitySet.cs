using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>One of each ability, and the rules by which they make room for each other.</summary>
internal sealed class AbilitySet
{
    private readonly CharacterLocomotion character;

    private readonly Ability[] all =
    [
        new EquipUnequip(), new EquipPrevious(), new Aim(), new Use(), new Reload(), new Inspect(),
        new Jump(), new SpeedChange(), new Adrenaline(), new RailMovement(),
    ];

    public AbilitySet(CharacterLocomotion character)
    {
        this.character = character;
        for (var i = 0; i < all.Length; i++)
            all[i].Join(character, i);
    }

    public IReadOnlyList<Ability> All => all;

    public T? Find<T>() where T : Ability
    {
        foreach (var ability in all)
            if (ability is T wanted)
                return wanted;
        return null;
    }

    public bool TryStart(Ability ability)
    {
        if (ability.IsActive || !ability.Enabled || !ability.CanStartAbility())
            return false;
        foreach (var other in all)
            if (other.IsActive && other.ShouldBlockAbilityStart(ability))
                return false;
        if (!ability.AbilityWillStart())
            return false;
        foreach (var other in all)
            if (other.IsActive && other.ShouldStopActiveAbility(ability))
                TryStop(other, force: true);
        ability.IsActive = true;
        Tell(ability);
        ability.AbilityStarted();
        return true;
    }

    public bool TryStop(Ability ability, bool force)
    {
        if (!ability.IsActive || (!force && !ability.CanStopAbility()))
            return false;
        ability.IsActive = false;
        ability.AbilityStopped(force);
        Tell(ability);
        return true;
    }

    public void StopAll()
    {
        foreach (var ability in all)
            TryStop(ability, force: true);
    }

    public void Update()
    {
        foreach (var ability in all)
            if (ability.IsActive)
                ability.Update();
    }

    public void ApplyPosition()
    {
        foreach (var ability in all)
            if (ability.IsActive)
                ability.ApplyPosition();
    }

    /// <summary>Stops all abilities and puts them back to how a new character has them.</summary>
    public void Reset()
    {
        StopAll();
        foreach (var ability in all)
        {
            ability.Enabled = true;
            ability.Reset();
        }
    }

    private void Tell(Ability ability)
    {
        character.SwitchState(ability.State, ability.IsActive);
        NamedEvents.Execute(character.Owner, CharacterEvents.AbilityActive, ability, ability.IsActive);
        if (ability is ItemAbility item)
            NamedEvents.Execute(character.Owner, CharacterEvents.ItemAbilityActive, item, ability.IsActive);
    }
}
