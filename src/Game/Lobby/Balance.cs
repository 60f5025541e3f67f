using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>What the player has of one currency, where he spends it without the lobby's counters above him.</summary>
public sealed class Balance : DIBehaviour
{
    public MoneyType currency;
    public Label? amount;

    [Inject] private readonly IPlayerDataService playerDataService = null!;

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        amount?.Color = ResourcesConfigs.Instance.GetColorByType(currency);
        playerDataService.playerDataBinding += Show;
        Show();
    }

    protected override void OnDestroy()
    {
        if (playerDataService is not null)
            playerDataService.playerDataBinding -= Show;
        base.OnDestroy();
    }

    private void Show() => amount.Write(UserDBManager.user.GetResourceCountByType(currency).ToString(CultureInfo.InvariantCulture));
}
