using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Tests.Match;
using Sixfold.Game.Tests.Players;
using Sixfold.Server.Tests;
using static Sixfold.Game.Tests.Match.LobbyOf;

namespace Sixfold.Game.Tests.Profiles;

/// <summary>The server goes away under a running game, and one comes in its place.</summary>
public sealed class ReturnTests(TestServer server) : IClassFixture<TestServer>
{
    [Fact]
    public void Who_loses_his_server_plays_on_alone_and_is_online_again_with_all_he_has_once_another_is_there()
    {
        using var players = new OnlinePlayers(server, count: 1);
        players.First.Do(game =>
        {
            game.EnterLobby(server);
            var toasts = 0;
            App.Instance.Subscribe(NotificationType.ShowNotification, (_, _) => toasts++);

            var absence = new TaskCompletionSource();
            var replacing = Task.Run(() => server.Replace(absence.Task));
            game.Until(() => !game.Backend.IsOnline);
            game.Data.AddCurrency(MoneyType.SoftCurrency, 77);
            var money = game.Data.SoftCurrency;
            for (var searches = 0; searches < 2; searches++)
            {
                Launcher.StartSearchDeathMatch();
                game.Until(() => Network.Client is { OfflineMode: true, CurrentRoom: not null });
                Launcher.CancelSearching();
            }
            Assert.Equal(1, toasts);

            absence.SetResult();
            replacing.GetAwaiter().GetResult();
            game.Until(() => game.Backend.IsOnline && game.World.Module<PlayerBackend>().MayUpload);
            Launcher.StartSearchDeathMatch();
            game.Until(() => Network.Client is { OfflineMode: false, CurrentRoom: not null });
            Assert.Equal(money, game.Data.SoftCurrency);
            game.Upload();
        });
    }
}
