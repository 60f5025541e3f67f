using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Tests.Ui;
using Sixfold.Game.Ui;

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

    [Fact]
    public void Escape_leads_from_a_section_to_the_lobby_and_from_there_to_a_question()
    {
        using var game = new ViewWorld(("Scenes/Lobby.xml", "<Scene/>"));
        DBManager.Init(null, false).MoveNext();
        game.World.LoadScene("Lobby");
        game.Frames(2);
        UserDBManager.user.Current.isMetaTutorialFinished = true;
        game.Dialogs.CreateDialog(ViewName.MainMenuWidget);
        game.Frames(20);
        game.Send(NotificationType.ClickMainMenuTab, new NotificationParams(MainMenuTab.Skills));
        game.Frames(20);
        Assert.Equal((false, false), Escape());

        // Whoever writes only ends that, in an empty field too, and the talk of a search closes before the game.
        var lobby = game.World.Find<LobbyScreen>()!;
        game.World.Content.Load<TextInput>("Ui/Input")!.Copy(lobby.Transform).StartEditing();
        Assert.Equal((true, false), Escape());
        var search = lobby.match_search_panel!;
        search.Owner.SetActive(true);
        search.OnChatClick();
        Assert.Equal((true, false), Escape());
        Assert.False(search.IsChatOpen);
        Assert.Equal((true, true), Escape());
        Assert.Equal((true, false), Escape());

        // What lies over the lobby goes first.
        game.World.Find<MainMenuWidget>()!.OpenOverTab(ViewName.StatsScreen);
        game.Frames(20);
        Assert.Equal((true, false), Escape());
        Assert.Null(game.Dialogs.GetOpenedDialogByName(ViewName.StatsScreen));
        // The name that stands there is to be replaced, so that nothing is written yet.
        UserDBManager.user.Current.playerName = "Rook";
        game.Dialogs.CreateDialog(ViewName.ChangeNameDialog);
        game.Frames(20);
        Assert.Equal("Rook", game.World.Find<ChangeNameDialog>()!.enterField!.SelectedText);
        Assert.Equal((true, false), Escape());
        Assert.Null(game.Dialogs.GetOpenedDialogByName(ViewName.ChangeNameDialog));

        // The side panel has the key first, and a bubble before it.
        game.World.Find<PlayerProfile>()!.Open();
        game.World.Find<TopMainMenuWidget>()!.OnShowInfo((int)MoneyType.SoftCurrency);
        game.Frames(40);
        Assert.Equal((true, false), Escape());
        Assert.Equal((true, false), Escape());
        Assert.Equal((true, true), Escape());
        game.World.Find<LeavePanel>()!.OnLeaveClick();
        Assert.True(game.World.IsQuitting);

        // Whether the lobby was there before the key, and whether the question is there after it.
        (bool, bool) Escape()
        {
            var wasInLobby = game.Dialogs.GetOpenedDialogByName(ViewName.LobbyScreen) is not null;
            game.World.Module<InputModule>().Played.Strike(Key.Escape);
            game.Frames(40);
            return (wasInLobby, game.World.Find<LeavePanel>() is not null);
        }
    }
}
