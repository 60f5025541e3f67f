/*
 * Writes a grenade's figures from its weapon upgrade record, and its charges separately in
 * UpdateView.
 */
using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>The card of a grenade, with how many of them the player has.</summary>
public sealed class ArsenalGrenadeItem : ArsenalItem
{
    public Label? powerText, damageText, radiusText, timeText, haveCountText;

    protected override void DrawStats()
    {
        // With no item or no record the level is null, and the four labels are still written, from
        // null values.
        var level = ItemRecord is { } item ? DBManager.weaponUpgradeTable.GetRecordByItemId(item.id) : null;
        powerText.Write(CardNumbers.Of(level?.Power));
        damageText.Write(CardNumbers.Of(level?.damage));
        radiusText.Write(CardNumbers.Of(level?.radius));
        timeText.Write(CardNumbers.Of(level?.time));
    }

    protected override void UpdateView() => ShowCharges(haveCountText);
}
