using System.Diagnostics;
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Engine.Tests;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Friends;
using Sixfold.Game.Lobby;
using Sixfold.Game.Players;
using Sixfold.Game.Social;
using Sixfold.Online;
using Sixfold.Online.Backend;
using Sixfold.Online.Chat;
using Sixfold.Server;
using Sixfold.Server.Tests;

namespace Sixfold.Bench;

/// <summary>How soon friends hear and miss each other, and the standings are there.</summary>
public sealed class SocialFigures : IFigure
{
    private const int Port = 27458, Lines = ChatClient.LinesAtOnce, Standings = 50, Friends = 50;

    public string Name => "social";

    public IEnumerable<Measure> Run()
    {
        using var folder = new TestFolder();
        var server = GameServer.Start(new GameServerOptions { DataFolder = folder.Root, Port = Port }).GetAwaiter().GetResult();
        try
        {
            using var writer = new LobbyPlayer(server.Address);
            using var network = new BadNetwork(Port);
            using var reader = new LobbyPlayer(server.Address, network.Address);

            var delays = Talk(writer, reader);
            yield return new Measure("social: from Enter to the other's lines", delays[Lines / 2], 150, "ms");
            yield return new Measure("social: the slowest of them", delays[^1], 150, "ms", null);

            yield return new Measure("social: bytes a frame with fifty friends and an open chat", Rest(writer), 0, "B");
            yield return new Measure("social: until a vanished friend is offline", Vanish(writer, reader, network), 15, "s");
            yield return new Measure("social: until fifty standings are there", ShowStandings(writer, server.Address), 1.5, "s");
        }
        finally
        {
            server.DisposeAsync().AsTask().GetAwaiter().GetResult();
        }
    }

    private static ChatService Chat => App.Instance.Get<ChatService>()!;

    private static double[] Talk(LobbyPlayer writer, LobbyPlayer reader)
    {
        var (from, to) = (OpenChat(writer), OpenChat(reader));
        var delays = new double[Lines];
        for (var i = 0; i < Lines; i++)
        {
            var line = i.ToString(CultureInfo.InvariantCulture);
            var start = Stopwatch.GetTimestamp();
            writer.Do(_ =>
            {
                from.enterField!.OnSubmit.Invoke(line);
                return true;
            });
            reader.Until(_ => to.messagesScrollRect.Content.Children is [.., var last] && last.Get<GlobalChatWidgetItem>()!.messageTextField!.Text == line ? last : null);
            delays[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }

        Array.Sort(delays);
        return delays;
    }

    private static GlobalChatWidget OpenChat(LobbyPlayer player)
    {
        var panel = player.Do(static world => world.Content.Load<SceneObject>("Ui/Social/SidePanels")!.Copy(Canvas.Make("Screen").Transform).GetInChildren<PlayerProfile>()!);
        player.Do(_ =>
        {
            panel.OpenWithChat();
            return true;
        });
        return player.Until(static world => Chat.CanChatInChannel("main") ? world.FindAll<GlobalChatWidget>().Single() : null);
    }

    /// <summary>Of the calmest third of a second: the login is looked after twice a second.</summary>
    private static double Rest(LobbyPlayer player)
    {
        player.Do(static _ =>
        {
            for (var i = 0; i < Friends; i++)
                App.Instance.Get<IFriendService>()!.AddFriend($"FRIEND{i}", FriendStatus.Confirmed, $"Friend {i}", i, autoSave: true);
            return true;
        });
        return player.Do(static world => Enumerable.Range(0, 30).Min(_ =>
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < 20; i++)
                world.Step(1 / 60f);
            return (GC.GetAllocatedBytesForCurrentThread() - before) / 20.0;
        }));
    }

    private static double Vanish(LobbyPlayer stays, LobbyPlayer goes, BadNetwork network)
    {
        var id = goes.Do(static _ => App.Instance.Get<PlayFabService>()!.PlayFabId!);
        stays.Do(_ =>
        {
            UserDBManager.userFriends.RemoveItem("FRIEND0");
            App.Instance.Get<IFriendService>()!.AddFriend(id, FriendStatus.Confirmed, "Reader", 0, autoSave: true);
            return true;
        });
        stays.Until(_ => UserDBManager.userFriends.GetFriendRecord(id, false) is { onlineStatus: 2 } friend ? friend : null);
        network.IsCut = true;
        var start = Stopwatch.GetTimestamp();
        stays.Until(_ => UserDBManager.userFriends.GetFriendRecord(id, false) is { onlineStatus: 0 } friend ? friend : null);
        return Stopwatch.GetElapsedTime(start).TotalSeconds;
    }

    private static double ShowStandings(LobbyPlayer player, ServerAddress server)
    {
        for (var i = 0; i < Standings; i++)
        {
            using var client = new BackendClient(server);
            Ask<LoginAnswer>(client, done => client.LoginWithDevice(DeviceKey.Make(), true, done));
            Ask<Done>(client, done => client.UpdateStatistic(Statistics.Rating, 100 + i, done));
        }

        var dialog = player.Do(static world => world.Content.Load<SceneObject>("Views/LeaderboardDialog")!.Copy(Canvas.Make("Standings").Transform).Get<LeaderboardDialog>()!);
        var start = Stopwatch.GetTimestamp();
        player.Do(_ =>
        {
            dialog.menuGroup!.ChangeTab(1);
            return true;
        });
        player.Until(_ => dialog.contentTopPlayers.ChildCount == Standings ? dialog : null);
        return Stopwatch.GetElapsedTime(start).TotalSeconds;
    }

    private static void Ask<T>(BackendClient client, Action<Action<BackendResult<T>>> request)
        where T : class
    {
        var isAnswered = false;
        request(_ => isAnswered = true);
        while (!isAnswered)
        {
            client.Poll();
            Thread.Sleep(1);
        }
    }
}
