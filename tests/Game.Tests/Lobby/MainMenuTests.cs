using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Tests.Ui;

namespace Sixfold.Game.Tests.Lobby;

public sealed class MainMenuTests
{
    [Fact]
    public void What_a_player_is_given_flies_to_its_place_in_the_menu()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        game.Frames(2);
        new SceneObject("Director").Add<MainMenu>().flyItemPrefab = game.World.Content.Load<SceneObject>("Ui/FlyItem");
        game.Frames(20);
        var flying = game.Container.Transform.Find("FlyingThings")!;
        var chest = DBManager.chestTable.First().idItem;
        game.Send(NotificationType.StartFlyItem, new NotificationParams(new object[] { chest, 1 }));
        game.Frames(60);
        Assert.NotNull(Assert.Single(flying.Children).Owner.FindDeep("Icon")!.Get<Image>()!.Sprite);
        game.Frames(30);
        Assert.Empty(flying.Children);
    }
}
