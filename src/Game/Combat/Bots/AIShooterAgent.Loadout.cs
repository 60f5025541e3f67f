using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Combat;

/// <summary>A bot's weapon and grenades.</summary>
public sealed partial class AIShooterAgent
{
    /// <summary>The grenade that every bot carries, by its weapon upgrade.</summary>
    private const int BotGrenade = 6;

    private const int GrenadeCount = 100;

    /// <summary>Gives the bot a gun that never runs out of ammunition. If the gun is unknown, the bot keeps what it has.</summary>
    public void LoadWeapons(Inventory inventory, int idWeaponUpgrade)
    {
        if (Load(inventory, idWeaponUpgrade, rounds: float.PositiveInfinity, takesInHand: true) is not { weaponRecord: { } weapon } record)
            return;
        _attack_distance = record.firingDistance * game_settings.weapon_range_multiplier;
        if (inventory.GetItem(0, ItemType.Of(weapon.WeaponClass)) is not { } gun || player_game_info is not { } info)
            return;
        gun.Paint(info.weaponsSkinsDict.GetValueOrDefault(weapon.id));
        gun.HangCharm(info.weaponsCharmsDict.GetValueOrDefault(idWeaponUpgrade));
    }

    /// <inheritdoc cref="LoadWeapons"/>
    public void LoadGrenades(Inventory inventory, int idWeaponUpgrade) => Load(inventory, idWeaponUpgrade, GrenadeCount, takesInHand: false);

    /// <returns>Null when the catalogue or the items lack it.</returns>
    private static WeaponUpgradeRecord? Load(Inventory inventory, int idWeaponUpgrade, float rounds, bool takesInHand)
    {
        if (DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(idWeaponUpgrade) is not { weaponRecord: not null } record
            || inventory.AddWeapon(record) is not { } item)
            return null;
        var loadout = inventory.DefaultLoadout;
        if (item.Type.Ammunition is { } ammunition)
            Pickup(ammunition, rounds, isHeld: false);
        Pickup(item.Type, 1, takesInHand && loadout.TrueForAll(static entry => entry.Type.IsAmmunition));
        inventory.DefaultLoadout = loadout;
        return record;

        void Pickup(ItemType type, float count, bool isHeld)
        {
            inventory.PickupItemType(type, count, -1, immediate: false, isHeld);
            loadout.Add(new ItemAmount(type, count));
        }
    }

    /// <summary>Tells the other clients what the bot has in its hand.</summary>
    private void OnMineEquipItem(Item item, int slot)
    {
        if (IsControlledHere && _item_set_manager is not null)
            View?.Call(nameof(BotSendCurrentWeaponRPC), CallTarget.Others, _item_set_manager.GetItemSetIndex(item));
    }

    [RemoteCall(FromAnyone = true)]
    private void BotGetCurrentWeaponRPC(Player sender)
    {
        if (IsControlledHere && _item_set_manager is not null)
            View?.Call(nameof(BotSendCurrentWeaponRPC), sender, _item_set_manager.ActiveItemSetIndex[0]);
    }

    [RemoteCall]
    private void BotSendCurrentWeaponRPC(int itemSet)
    {
        if (!IsControlledHere && _item_set_manager?.GetItemTypeByIndex(Math.Max(itemSet, 0)) is { } type)
            _inventory?.PickupItemType(type, 1, 0, immediate: true, forceEquip: true);
    }
}
