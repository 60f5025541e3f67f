using Sixfold.Game.Core;
using Sixfold.Game.Lobby;
using Sixfold.Game.Social;
using Sixfold.Game.Tests.Match;
using Sixfold.Game.Tests.Players;
using static Sixfold.Game.Tests.Match.LobbyOf;

namespace Sixfold.Game.Tests.Lobby;

[Collection(nameof(Alone))]
public sealed class SearchChatTests(PatientServer server) : IClassFixture<PatientServer>
{
    [Fact]
    public void Whoever_looks_at_his_skills_meanwhile_finds_each_line_once()
    {
        using var players = new OnlinePlayers(server, count: 1);
        players.First.Do(game =>
        {
            game.EnterLobby(server);
            game.Until(() => Panel is not null);
            ((LobbyScreen)Views.GetOpenedDialogByName(ViewName.LobbyScreen)!).OnPlayButtonClick();
            game.Until(() => Network.Client.CurrentRoom is not null);
            Open(MainMenuTab.Skills);
            Say("Hello");
            Open(MainMenuTab.Lobby);
            Say("Anybody there?");
            Assert.Equal(2, CountLines());
            Open(MainMenuTab.Skills);
            Open(MainMenuTab.Lobby);
            Assert.Equal(2, CountLines());

            void Open(MainMenuTab tab)
            {
                App.Instance.Dispatch(NotificationType.ClickMainMenuTab, new NotificationParams(tab));
                game.Frames(10);
            }
        });
    }

    private static void Say(string line) => App.Instance.Get<IChatService>()!.OnPublishChatMessage("rook", "Rook", line, Network.Client.CurrentRoom!.Name);

    private static int CountLines() => Panel!.chat_widget!.Owner.GetAllInChildren<TextChatWidgetItem>(evenInactive: true).Count;

    private static LobbyMatchSearchPanel? Panel => (Views.GetOpenedDialogByName(ViewName.LobbyScreen) as LobbyScreen)?.match_search_panel;
}
