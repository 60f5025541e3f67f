using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>A gun for real money, with its power. Only for whoever builds on the game, which itself uses <c>ShopSubItem</c>.</summary>
public sealed class ShopGunItem : ShopSubItem
{
    public Label? powerText;

    protected override void DrawAdditionalInfo()
    {
        if (IAPsettings?.pack.item is { } item && DBManager.weaponUpgradeTable.GetRecordByItemId(item.id) is { } gun)
            powerText.Write(localeService.Format("ids_power_format", gun.Power));
    }
}
