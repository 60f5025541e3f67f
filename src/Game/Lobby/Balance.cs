using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>How much the player has of one currency, on screens that cover the lobby's counters.</summary>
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
