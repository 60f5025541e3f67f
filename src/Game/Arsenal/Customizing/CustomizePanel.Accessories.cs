using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <content>Charms, crosshairs and reticles.</content>
public sealed partial class CustomizePanel
{
    public WeaponAccesRankItem? rankItemPrefab;
    public SceneObject? charmContainer, crosshairContainer, reticleContainer;

    /// <summary>Buys or equips what is tried on. Its face is one of the two objects.</summary>
    public Button? applyAccesButton;

    public SceneObject? buyObject, equipObject;
    public Label? applyPriceText;
    public Image? applyPriceIcon;

    /// <summary>What is tried on.</summary>
    public WeaponAccesItem? SelectedItem { get; set; }

    public WeaponAccesItem? EquipedItem { get; set; }

    public void LoadCharmItems() => List(WeaponAccessoriesType.Charms, charmContainer, Weapon?.defaultCharmItemId);

    public void LoadCrosshairItems() => List(WeaponAccessoriesType.Crosshairs, crosshairContainer, Weapon?.defaultCrosshairItemId);

    public void LoadReticleItems() => List(WeaponAccessoriesType.Reticles, reticleContainer, Weapon?.defaultReticleItemId);

    /// <summary>Equips what is tried on, or buys it first.</summary>
    public void ApplyAccessories()
    {
        if (SelectedItem is not { IAPData: null, AccesRecord: { item: { } item } accessory } tile || tile == EquipedItem || isForceLock || Weapon is not { } weapon)
            return;
        if (Equipment.IsOwnedFor(weapon.id, accessory))
            Equip(weapon, accessory);
        else if (_player_data_service.Rank < item.requiredRank)
            Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.RankRequired(locale_service, item.requiredRank));
        else
            Purchase.Of(item).Start(_player_data_service, () =>
            {
                Equip(weapon, accessory);
                TellThatItIsBought(item);
            });
    }

    private void List(WeaponAccessoriesType type, SceneObject? list, int? usual)
    {
        applyAccesButton?.Owner.SetActive(false);
        if (list is null)
            return;
        list.Transform.DestroyChildren();
        (SelectedItem, EquipedItem) = (null, null);
        if (Weapon is not { } weapon || usual is not > 0 || rankItemPrefab is null)
            return;
        UISoundType.DefaultButtonClick.Play();
        foreach (var rank in DBManager.playerRankTable)
        {
            var records = DBManager.weaponAccessoriesTable.GetRecordsByParams(rank.id, type, weapon.WeaponClass);
            if (records.Count == 0)
                continue;
            var block = rankItemPrefab.Copy(list.Transform);
            block.OnClickItem = SetViewAcces;
            block.Init(rank.id, records, type, weapon.id);
        }
    }

    private void SetViewAcces(WeaponAccesItem item)
    {
        if (item.AccesRecord is not { } accessory)
            return;
        if (item != SelectedItem)
        {
            if (SelectedItem.Exists())
                SelectedItem.Disable();
            SelectedItem = item;
            _inspect_dialog?.UpdateModelByType((WeaponAccessoriesType)accessory.typeIndex, accessory.id);
        }
        if (Weapon is { } weapon && Equipment.AccessoryOn(weapon.id, (WeaponAccessoriesType)accessory.typeIndex) == accessory.id)
            EquipedItem = item;
        SetActiveApplyButton(item != EquipedItem);
    }

    private void SetActiveApplyButton(bool active)
    {
        if (active && isForceLock)
            return;
        if (active && SelectedItem?.AccesRecord is { item: { } item } accessory)
        {
            var isOwned = Equipment.IsOwnedFor(Weapon?.id ?? 0, accessory);
            buyObject.SafeSetActive(!isOwned);
            equipObject.SafeSetActive(isOwned);
            applyPriceText.Write(item.Cost.ToString(CultureInfo.InvariantCulture));
            applyPriceIcon?.Sprite = ResourcesConfigs.Instance.GetIconByType(item.MoneyType);
        }
        applyAccesButton?.Owner.SetActive(active);
    }

    /// <summary>
    /// Equips what was bought. A purchase may have waited for money, so by now the panel may be closed or show another weapon.
    /// </summary>
    private void Equip(WeaponRecord weapon, WeaponAccessoriesRecord accessory)
    {
        Equipment.Adorn(weapon.id, accessory, net_service);
        if (!this.Exists() || SelectedItem is not { } tile || !tile.Exists() || tile.AccesRecord != accessory || Weapon != weapon)
            return;
        if (EquipedItem.Exists())
            EquipedItem.UpdatePriceView(false);
        EquipedItem = tile;
        tile.UpdatePriceView(true);
        SetActiveApplyButton(false);
    }

    private void TellThatItIsBought(ItemRecord item) => App.Instance.Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Bought(locale_service, "ids_arsenal", item));
}
