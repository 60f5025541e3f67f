using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>What the player has of one currency, where he spends it without the lobby's counters above him.</summary>
public sealed class Balance : PlayerFigures
{
    public MoneyType currency;
    public Label? amount;

    protected override void Show()
    {
        amount.Write(UserDBManager.user.GetResourceCountByType(currency).ToString(CultureInfo.InvariantCulture));
        amount?.Color = ResourcesConfigs.Instance.GetColorByType(currency);
    }
}
