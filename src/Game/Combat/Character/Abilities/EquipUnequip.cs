using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Combat;

/// <summary>Puts one item away and takes another. It lasts until the new one can be used.</summary>
public sealed class EquipUnequip : ItemAbility
{
    /// <summary>Seconds from a gun's last shot until the hand goes to the next weapon.</summary>
    private const float FallBackDelay = 0.05f;

    private const string Chosen = "ids_equipped1", RanDry = "ids_magazine_empty";

    private Item? wanted;

    /// <summary>The event to play on the item that comes into the hand.</summary>
    private string news = Chosen;

    private double end;

    private Inventory? Inventory => Owner.Get<Inventory>();

    private ItemSetManager? Sets => Owner.Get<ItemSetManager>();

    public override bool CanStartAbility() => wanted.Exists();

    public override bool ShouldBlockAbilityStart(Ability starting) => starting is ItemAbility and not EquipPrevious;

    /// <summary>Switches to an item set. Nothing happens when it is active, when it is none (-1), or when its item is missing.</summary>
    /// <param name="setIndex">Of the first category.</param>
    /// <param name="force">Also while another change is under way.</param>
    /// <returns>Whether the change has begun.</returns>
    public bool StartEquipUnequip(int setIndex, bool force)
    {
        if (Sets is not { } sets || sets.ActiveItemSetIndex[0] == setIndex || sets.GetItemTypeByIndex(setIndex) is not { } type
            || Inventory?.GetItem(0, type) is not { } item || (IsActive && !force))
            return false;
        Stop(force: true);
        wanted = item;
        var hasStarted = Start();
        wanted = null;
        return hasStarted;
    }

    /// <summary>After a gun's last round: takes the pistol, or when the gun has no rounds at all, whatever weapon still has some.</summary>
    internal void FallBackFrom(ShootableWeapon empty) => Scheduler.After(FallBackDelay, () =>
    {
        if (Inventory is not { } inventory || Sets is not { } sets || inventory.Held?.Action != empty)
            return;
        if (FindNext(inventory, empty) is not { } next)
            return;
        news = RanDry;
        inventory.GiveWay(() => StartEquipUnequip(sets.GetItemSetIndex(next), force: true));
        news = Chosen;
    });

    protected internal override void AbilityStarted()
    {
        var before = Sets!.GetCurrentActiveItemType(0);
        end = Time.Now + wanted!.equipTime;
        Inventory!.Equip(wanted);
        if (before is not null && before.WeaponClass != WeaponClass.Grenade && Owner.Get<LocalPlayer>() is not null)
            Announce(wanted);
    }

    protected internal override void Update()
    {
        if (Time.Now < end)
            return;
        Stop();
        // A grenade is only taken out to be thrown, so it is thrown at once.
        if (Inventory?.Held?.Action is GrenadeItem)
            Locomotion.GetAbility<Use>()?.Start();
    }

    /// <summary>The pistol first, then the same gun if it can be reloaded, then another gun, and last the knife.</summary>
    /// <returns>Null to keep the weapon in hand.</returns>
    private static Item? FindNext(Inventory inventory, ShootableWeapon empty)
    {
        if (inventory.GetItem(0, ItemType.Of(WeaponClass.Pistol)) is { Action: ShootableWeapon { IsDry: false } sidearm } pistol && sidearm != empty)
            return pistol;
        if (!empty.IsDry)
            return null;
        foreach (var item in inventory.AllItems)
            if (item.Action is ShootableWeapon { IsDry: false })
                return item;
        return inventory.GetItem(0, ItemType.Of(WeaponClass.Knife));
    }

    private void Announce(Item item)
    {
        if (item.Action is not (ShootableWeapon or MeleeWeapon) || item.Get<WeaponSettings>()?.WeaponUpgradeRecord is not { itemRecord: { } record })
            return;
        var color = RarityColors.Instance.GetColorByType(record.ItemRarity);
        if (LocaleService.Current is { } words)
            NamedEvents.Execute(NamedEvents.Global, TextAnnouncer.AnnouncerSays, $"<color={color.ToString()[..7]}>{words.Format(news, words.GetItemName(record))}", 1f);
    }
}
