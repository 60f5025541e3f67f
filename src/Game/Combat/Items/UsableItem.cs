using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Combat;

/// <summary>What an item does when it is used. <see cref="Use"/> decides when; one use is a shot, a burst, a stab or a throw.</summary>
public abstract class UsableItem : StateBehavior
{
    /// <summary>Seconds from one use to the next.</summary>
    public float UseRate = 0.2f;

    public AudioClipSet useSound = new();

    private double nextUse;

    /// <summary>At every use, on every client, before it is seen.</summary>
    [Authored] public GameEvent UseEvent { get; } = new();

    public Item Item => Get<Item>() ?? throw new InvalidOperationException($"{Owner.Name} can be used but is no item.");

    /// <summary>What a use takes away; null for nothing.</summary>
    public ItemType? ConsumableItemType => Item.Type.Ammunition;

    /// <summary>Rounds in the weapon; -1 for what has no magazine.</summary>
    public virtual int ClipCount => -1;

    /// <summary>The last use is over.</summary>
    public bool IsReady => Time.Now >= nextUse;

    /// <summary>The use that has begun isn't complete yet: a burst goes on by itself.</summary>
    public virtual bool IsUnfinished => false;

    /// <summary>Seconds from the use just made to the next.</summary>
    protected virtual float TimeToNextUse => UseRate;

    /// <summary>The character that uses it.</summary>
    protected SceneObject? Character => Item.Inventory?.Owner;

    protected CharacterLocomotion? Locomotion => Character?.Get<CharacterLocomotion>();

    /// <summary>The character belongs to the player at this client.</summary>
    protected bool IsLocalPlayers => View is { IsOwnedByLocalPlayer: true };

    public virtual bool CanUse() => true;

    /// <summary>
    /// Makes as many uses as are due. In continuous use they follow at exactly the weapon's own rate, however long the frames are: time
    /// left over in a frame counts for the next use. After a stall they make up for as little of it as everything that moves does, or whoever
    /// stands before the gun would meet all its bullets at once.
    /// </summary>
    public void UseAsDue()
    {
        var now = Time.Now;
        nextUse = now - nextUse > 2 * Time.Delta ? now : Math.Max(nextUse, now - World.Clock.LongestCatchUp);
        do
        {
            UseEvent.Invoke();
            UseOnce();
            nextUse += Math.Max(TimeToNextUse, 0.01f);
        }
        while (nextUse <= now && CanUse());
    }

    /// <summary>Takes over what the catalogue says of the weapon.</summary>
    internal void Apply(WeaponUpgradeRecord record)
    {
        // The local player's skills don't count for bots and other players.
        var skills = IsLocalPlayers ? App.GetSettings()?.PlayerSkillsSettings : null;
        ApplyNumbers(record, GameSettings.Instance, skills?.GetWeaponDamageMultiplier(record.weaponRecord!.WeaponClass) ?? 1);
        if (record.weaponRecord is { } weapon && GameSoundsData.Instance.TryGetWeaponSoundsByName(weapon.weaponPrefab, out var sounds))
            ApplySounds(sounds);
    }

    /// <summary>Shows what another client's character does with the item, without any effect.</summary>
    internal virtual void ShowRemote(HandSign sign)
    {
        if (sign != HandSign.Use)
            return;
        UseEvent.Invoke();
        ShowUse();
    }

    /// <summary>It lies in the hand from now on.</summary>
    internal virtual void GetReady() { }

    /// <summary>The next use needn't wait for the last one.</summary>
    protected void ForgetLastUse() => nextUse = 0;

    protected abstract void UseOnce();

    /// <summary>The sound and the movement of the hands.</summary>
    protected virtual void ShowUse()
    {
        if (Character is not { } owner)
            return;
        useSound.Play(GetSoundPlace(owner));
        owner.Get<AnimatorMonitor>()?.Use();
    }

    /// <summary>Where its use is heard from.</summary>
    protected virtual SceneObject GetSoundPlace(SceneObject owner) => owner;

    /// <param name="record">The weapon.</param>
    /// <param name="settings">Factors for all weapons.</param>
    /// <param name="skill">Factor on the harm, by what the player has learnt.</param>
    protected abstract void ApplyNumbers(WeaponUpgradeRecord record, GameSettings settings, float skill);

    protected virtual void ApplySounds(in WeaponSounds sounds)
    {
        if (sounds.Equip is not null)
            Item.equipSound = new AudioClipSet(sounds.Equip);
        if (sounds.Use is not null)
            useSound = new AudioClipSet([sounds.Use, .. sounds.MoreUses ?? []]);
    }
}
