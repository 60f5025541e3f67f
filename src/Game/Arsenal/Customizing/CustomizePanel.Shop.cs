/*
 * Turns the panel into a shop when it is opened without a weapon. OpenShop sets the state, writes
 * the player's money, has DrawIngameShop copy one card each for armour, grenade and medkit into
 * ingame_container, and slides the panel in. IsShopOpen is mirrored to FightFocus.IsCovered, and
 * both change only through ShowsShop.
 */
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <content>The small shop between two lives: armour, grenade and medkit that the player carries.</content>
public sealed partial class CustomizePanel
{
    public Label? bucks_count_txt, gold_count_txt;
    public ArsenalArmorItem? armor_item;
    public ArsenalGrenadeItem? grenade_item;
    public ArsenalConsumableItem? medpack_item;
    public SceneObject? ingame_container;

    /// <summary>
    /// Set at the first opening and never cleared, so reopening the shop adds no second
    /// subscription.
    /// </summary>
    private bool listensToMoney;

    public void DrawIngameShop()
    {
        if (ingame_container is null)
            return;
        ingame_container.Transform.DestroyChildren();
        ingame_container.SetActive(true);
        var user = UserDBManager.user.Current;
        // Takes the first filled slot of three: ids 0, 7, 9 give 7. With no filled slot it is 0.
        var armour = Enumerable.Range(0, 3).Select(user.GetIdArmorBySlot).FirstOrDefault(static id => id > 0);
        Sell(armor_item, DBManager.armorsTable.GetRecordById<ArmorRecord>(armour)?.item);
        // The slot holds the level that the player owns.
        Sell(grenade_item, DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(user.GetIdWeaponGrenadeBySlot(0))?.weaponRecord?.item);
        Sell(medpack_item, DBManager.consumableTable.GetRecordById<ConsumableRecord>(user.idMedKitSlot)?.item);
    }

    private void OpenShop()
    {
        _current_state = State.IngameShop;
        ShowsShop(true);
        UpdateMoneyInfo();
        DrawIngameShop();
        ingame_button.SafeSetActive(true);
        Slide(_ingame_open_position_y);
        if (listensToMoney)
            return;
        listensToMoney = true;
        Subscribe(NotificationType.UpdateMoneyInfo, (_, _) => UpdateMoneyInfo());
    }

    private void ShowsShop(bool isOpen)
    {
        // Writes only on a change, so closing the panel under a weapon leaves FightFocus.IsCovered
        // untouched.
        if (IsShopOpen != isOpen)
            FightFocus.IsCovered = IsShopOpen = isOpen;
    }

    private void Sell(ArsenalItem? card, ItemRecord? item)
    {
        // An empty slot, or a card that isn't set, simply leaves no tile.
        if (item is not null)
            card?.Copy(ingame_container!.Transform).Init(item, out _, null, null, (int)SkinClass.Glasses);
    }

    private void UpdateMoneyInfo()
    {
        bucks_count_txt.Write(_player_data_service.SoftCurrency.ToString(CultureInfo.InvariantCulture));
        gold_count_txt.Write(_player_data_service.HardCurrency.ToString(CultureInfo.InvariantCulture));
    }
}
