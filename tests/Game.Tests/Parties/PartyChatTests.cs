using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Parties;
using Sixfold.Game.Players;
using Sixfold.Game.Social;
using Sixfold.Game.Tests.Ui;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Parties;

public sealed class PartyChatTests
{
    [Fact]
    public void A_start_closes_the_menu_that_a_member_has_open()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        game.World.Module<PlayerBackend>().AccountId = "own";
        App.Instance.Get<IPartyService>()!.Open(null, null);
        var party = App.Instance.Get<IPartyService>()!.Current!;
        party.AddMember("wren", "Wren", 0, 0);
        party.TransferOwnershipTo("wren");
        var screen = game.Dialogs.CreateDialog(ViewName.TeamLobbyScreen) as TeamLobbyScreen;
        game.Frames(20);
        screen!.Owner.GetInChildren<TeamLobbyPlayerItem>()!.OnMenuClick();
        game.Frames(20);
        Assert.NotNull(PopupController.FindShown(game.World));

        party.WaitPlayersInRoom = true;
        game.Send(NotificationType.UpdateLobbyTeams);
        game.Frames(30);
        Assert.True(screen.blocker!.IsActive);
        Assert.Null(game.World.Find<PopupController>());
    }

    [Fact]
    public void The_partys_chat_tells_what_its_members_do()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        game.World.Module<PlayerBackend>().AccountId = "own";
        var player = App.Instance.Get<PlayerDataService>()!;
        player.PlayerName = "Rook";
        App.Instance.Get<IPartyService>()!.Open(null, null);
        var party = App.Instance.Get<IPartyService>()!.Current!;
        party.MapType = (int)SceneIds.TeamdeathMatchLevels.Random;
        var screen = (TeamLobbyScreen)game.Dialogs.CreateDialog(ViewName.TeamLobbyScreen);
        game.Frames(20);

        App.Instance.Get<IPartyService>()!.Open("wren", "Wren");
        party.AddMember("wren", "Wren", 0, 0);
        party.MapType = (int)SceneIds.TeamdeathMatchLevels.Farm;
        screen.OnPrivateButtonClick();
        screen.OnPrivateButtonClick();
        party.ForceSelectedTeam("wren", LobbyTeamType.SecondTeam);
        party.SelectTeam(LobbyTeamType.SecondTeam);
        party.TransferOwnershipTo("wren");
        party.CheckMissingMember(party.LobbyID, "wren");

        Assert.Equal(
            [
                "Rook invited Wren",
                "Wren joined",
                "Rook chose the map: Farm",
                "Rook closed the match to strangers: bots fill it up",
                "Rook opened the match to everybody",
                "Wren was moved to the other team",
                "Rook changed teams",
                "Wren is the new leader",
                "Wren left",
                "Rook is the new leader",
            ],
            ChatHistory.Lines.Select(static line => line.Message));
    }
}
