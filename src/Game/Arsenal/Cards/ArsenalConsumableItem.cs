/*
 * Fills the card of a consumable from its table record and shows the charges. DrawStats writes the
 * figures, while UpdateView only writes the count.
 */
using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>The card of a medkit or of adrenaline, with how many of them the player has.</summary>
public sealed class ArsenalConsumableItem : ArsenalItem
{
    public Label? haveCountText, valueName, valueAmount, colldownAmount, lifetimeName, lifetimeAmount;

    protected override void DrawStats()
    {
        // Without a record the labels keep what they had.
        if (ItemRecord is null || DBManager.consumableTable.GetRecordByItemId(ItemRecord.id) is not { } consumable)
            return;
        // Whatever isn't a medkit is labelled as speed, and only then are the lifetime labels
        // visible.
        var isMedKit = consumable.ConsumableClass == ConsumableClass.MedKit;
        valueName.Write(localeService.GetString(isMedKit ? "ids_healing" : "ids_speed"));
        valueAmount.Write(CardNumbers.Of(consumable.consumableValue));
        colldownAmount.Write(CardNumbers.Of(consumable.consumableCooldown));
        lifetimeName?.Owner.SetActive(!isMedKit);
        lifetimeAmount?.Owner.SetActive(!isMedKit);
        lifetimeAmount.Write(CardNumbers.Of(consumable.consumableLifetime));
    }

    protected override void UpdateView() => ShowCharges(haveCountText);
}
