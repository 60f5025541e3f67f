using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Online.Rooms;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>A bot's weapon and grenades.</summary>
public sealed partial class AIShooterAgent
{
    /// <summary>The grenade that every bot carries, by its weapon upgrade.</summary>
    private const int BotGrenade = 6;

    private const int GrenadeCount = 100;

    /// <summary>Gives the bot a gun that never runs out of ammunition. An unknown one leaves him as he is.</summary>
    public void LoadWeapons(Inventory inventory, ItemPlacement placement, int idWeaponUpgrade)
    {
        if (DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(idWeaponUpgrade) is not { weaponRecord: { } weapon } record)
            return;
        var loadout = inventory.DefaultLoadout;
        var isFirst = loadout.Count == 0;
        if (MakeItem(inventory, placement, record) is { } item)
        {
            inventory.PickupItemType(item.Type, 1, -1, immediate: false, isFirst);
            loadout.Add(new ItemAmount(item.Type, 1));
            _attack_distance = record.firingDistance * game_settings.weapon_range_multiplier;
            if (item.Type.Ammunition is { } rounds)
            {
                inventory.PickupItemType(rounds, record.clipSize * record.clipCount, -1, immediate: false, isFirst);
                loadout.Add(new ItemAmount(rounds, float.PositiveInfinity));
            }
        }
        inventory.DefaultLoadout = loadout;
    }

    /// <inheritdoc cref="LoadWeapons"/>
    public void LoadGrenades(Inventory inventory, ItemPlacement placement, int idWeaponUpgrade)
    {
        if (DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(idWeaponUpgrade) is not { } record || MakeItem(inventory, placement, record) is not { } item)
            return;
        var loadout = inventory.DefaultLoadout;
        inventory.PickupItemType(item.Type, 1, -1, immediate: false, forceEquip: false);
        loadout.Add(new ItemAmount(item.Type, 1));
        if (item.Type.Ammunition is { } charges)
        {
            inventory.PickupItemType(charges, GrenadeCount, -1, immediate: false, forceEquip: false);
            loadout.Add(new ItemAmount(charges, GrenadeCount));
        }
        inventory.DefaultLoadout = loadout;
    }

    /// <summary>Null when the weapon has no template.</summary>
    private static Item? MakeItem(Inventory inventory, ItemPlacement placement, WeaponUpgradeRecord record)
    {
        if (ItemTemplates.Find(record.weaponRecord?.weaponPrefab ?? "") is not { } template)
            return null;
        if (inventory.HasItem(template))
            return inventory.GetItem(0, template.Get<Item>()!.Type);
        var made = template.Copy(placement.Transform);
        made.Name = template.Name;
        made.Add<WeaponSettings>().Init(record);
        var item = made.Get<Item>()!;
        inventory.AddItem(item);
        return item;
    }

    /// <summary>The others learn what lies in his hand.</summary>
    private void OnMineEquipItem(Item item, int slot)
    {
        if (IsOurs && _item_set_manager is not null)
            View?.Call(nameof(BotSendCurrentWeaponRPC), CallTarget.Others, _item_set_manager.GetItemSetIndex(item));
    }

    [RemoteCall]
    private void BotGetCurrentWeaponRPC(Player sender)
    {
        if (IsOurs && _item_set_manager is not null)
            View?.Call(nameof(BotSendCurrentWeaponRPC), sender, _item_set_manager.ActiveItemSetIndex[0]);
    }

    [RemoteCall]
    private void BotSendCurrentWeaponRPC(int itemSet, Player sender)
    {
        if (sender == View?.RoomView?.Controller && !IsOurs && _item_set_manager?.GetItemTypeByIndex(Math.Max(itemSet, 0)) is { } type)
            _inventory?.PickupItemType(type, 1, 0, immediate: true, forceEquip: true);
    }
}
