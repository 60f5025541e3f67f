using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

public sealed class CaseInfoWidgetRow : Component
{
    public Label? itemNameText, itemPercentText;

    public void Init(string name, float percent, ItemRarity rarity)
    {
        itemNameText.Write(name);
        itemNameText?.Color = RarityColors.Instance.GetColorByType(rarity);
        itemPercentText.Write(string.Create(CultureInfo.InvariantCulture, $"{percent:0.0}%"));
    }
}
