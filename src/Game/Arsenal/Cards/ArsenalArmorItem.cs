/*
 * Draws the armour value and durability of a card and sells the repair. DrawStats has to run
 * first, because it stores the armour record that both DrawDurability and OnRepairClick need. A
 * repair goes through a Purchase that restores the missing points, and OnRepaired then announces
 * the changed money and refreshes the card if it still exists.
 */
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>The card of a piece of armour, with what it protects, how worn it is and what mending it costs.</summary>
public sealed class ArsenalArmorItem : ArsenalItem
{
    public Label? armorValueText, durability, repairPrice;
    public Image? durabilityIcon, durabilityOutline, repairPriceIcon;

    /// <summary>Of a piece that the player doesn't own.</summary>
    public Color durabilityDefaultColor;

    public Sprite? durabilityDefaultSprite;

    public SceneObject? repairButton;

    /// <summary>
    /// Null until DrawStats has met an item with armour; until then drawing durability and
    /// repairing return at once.
    /// </summary>
    private ArmorRecord? armorRecord;

    /// <summary>How much of the piece is gone.</summary>
    private int Wear => ItemRecord is { } item && UserDBManager.userItemsDurabilitiesTable.GetRecordByItemId(item.id) is { } row ? row.maxDurability - row.currentDurability : 0;

    public void DrawDurability()
    {
        if (ItemRecord is not { } item || armorRecord is not { } armor)
            return;
        // A piece that isn't owned has no row, so it takes the branch below: the catalogue's full
        // durability, default looks and no repair button.
        var row = IsOwned ? UserDBManager.userItemsDurabilitiesTable.GetRecordByItemId(item.id) : null;
        repairButton.SafeSetActive(row is not null && Wear > 0);
        if (row is null)
        {
            durability.Write(CardNumbers.Of(armor.durabilityValue));
            durabilityOutline?.Color = durabilityDefaultColor;
            durabilityIcon?.Sprite = durabilityDefaultSprite;
            return;
        }
        // With 30 of 120 points left this is 25 percent. A maximum of zero counts as 100, which
        // avoids dividing by zero.
        var percent = row.maxDurability > 0 ? row.currentDurability * 100f / row.maxDurability : 100;
        if (DurabilityLevelsData.Instance.GetLevelByPercent(percent) is { } state)
        {
            durability.Write(string.Create(CultureInfo.InvariantCulture, $"<color={state.color}>{row.currentDurability}</color>/{row.maxDurability}"));
            durabilityIcon?.Sprite = state.icon;
            durabilityOutline?.Color = state.color;
            // What is broken glows like it, whatever it is worth.
            if (row.currentDurability == 0)
                Face.SetRarityColor(state.color);
        }
        // The price is per missing point: 20 points gone at a cost of 3 each show 60.
        repairPrice.Write(string.Create(CultureInfo.InvariantCulture, $"{Wear * armor.durabilityCostAmount} {localeService.GetString("ids_repair")}"));
        repairPriceIcon?.Sprite = ResourcesConfigs.Instance.GetIconByType((MoneyType)armor.durabilityCostType);
    }

    public void OnRepairClick()
    {
        if (ItemRecord is not { } item || armorRecord is not { } armor || Wear is not (> 0 and var gap))
            return;
        UISoundType.DefaultButtonClick.Play();
        // The gap is read once at the click, so price and restored points belong together. The
        // condition turns false if the wear has changed since then.
        new Purchase((MoneyType)armor.durabilityCostType, gap * armor.durabilityCostAmount, () => Wear == gap, () => UserDBManager.userItemsDurabilitiesTable.TryAddDurability(item.id, gap, false))
            .Start(playerDataService, OnRepaired);
    }

    protected override void DrawStats()
    {
        if (ItemRecord?.Armor is not { } armor)
            return;
        armorRecord = armor;
        // Without an upgrade of the player's own, the figures of the base level are shown.
        var level = UserDBManager.userInventory.GetCurrentArmorUpgradeRecord(armor.id) ?? DBManager.armorUpgradeTable.GetBaseArmorUpgradeRecord(armor.id);
        armorValueText.Write(CardNumbers.Of(level?.armorValue));
        DrawDurability();
    }

    protected override void UpdateView() { }

    private void OnRepaired()
    {
        // Sent through the app and not the card, since the card may be gone when the purchase
        // ends.
        App.Instance.Dispatch(NotificationType.UpdateMoneyInfo);
        if (this.Exists())
            UpdateItemInfo();
    }
}
