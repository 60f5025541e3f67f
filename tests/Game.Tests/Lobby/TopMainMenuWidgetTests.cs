using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Players;
using Sixfold.Game.Tests.Ui;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Lobby;

public sealed class TopMainMenuWidgetTests
{
    [Fact]
    public void What_a_match_brought_flies_in_and_is_counted()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        var player = App.Instance.Get<IPlayerDataService>()!;
        player.AddCurrency(MoneyType.SoftCurrency, 300);
        GameSettings.Instance.flySoftCount = 120;
        game.Frames(2);

        var bar = (TopMainMenuWidget)game.Dialogs.CreateDialog(ViewName.TopMainMenuWidget);
        Assert.Equal($"{player.SoftCurrency - 120}", bar.coinsText!.Text);
        game.Frames(40);
        var flying = game.Container.Transform.Find("FlyingThings")!;
        // Twenty coins at most, and the amount.
        Assert.Equal(21, flying.ChildCount);
        game.Frames(150);
        Assert.Equal($"{player.SoftCurrency}", bar.coinsText.Text);
        Assert.Empty(flying.Children);
        Assert.Equal(0, GameSettings.Instance.flySoftCount);

        player.RemoveCurrency(MoneyType.SoftCurrency, 50);
        game.Frames(60);
        Assert.Equal($"{player.SoftCurrency}", bar.coinsText.Text);
    }

    /// <summary>Coins that haven't left yet would hang above the next scene.</summary>
    [Fact]
    public void Coins_go_with_the_bar()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        game.Frames(2);
        game.Dialogs.CreateDialog(ViewName.TopMainMenuWidget);
        game.Send(NotificationType.StartFlyHardCurrencies, new NotificationParams(new FlyResourcesVO(null, 5)));
        game.Frames(5);
        Assert.Equal(6, game.Container.Transform.Find("FlyingThings")!.ChildCount);
        game.Send(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.TopMainMenuWidget, true));
        game.Frames(2);
        Assert.True(game.Container.Transform.Find("FlyingThings")!.ChildCount <= 1);
    }
}
