using System.Diagnostics;
using System.Runtime.CompilerServices;
using Sixfold.Game.Core;
using Sixfold.Game.Social;
using Sixfold.Game.Data;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Online;
using Sixfold.Online.Rooms;
using Sixfold.Server.Tests;

namespace Sixfold.Game.Tests.Players;

/// <summary>
/// Whole players with all their services at one server, logged in and with the first things of a new player. They take every frame
/// together, each in a thread of its own.
/// </summary>
public sealed class OnlinePlayers : IDisposable
{
    private const float LongestFrame = 0.05f;

    private readonly TestServer server;
    private readonly (string, string)[] files;

    public OnlinePlayers(TestServer server, int count = 2, params (string Path, string Text)[] files)
    {
        this.server = server;
        this.files = files;
        All = [.. Enumerable.Range(1, count).Select(Make)];
    }

    public IReadOnlyList<GameThread<PlayerGame>> All { get; }

    /// <summary>On which they reach the rooms of <see cref="OpenRoom"/>; null for the shortest.</summary>
    public ServerAddress? Way { get; init; }

    /// <summary>The master of the rooms that <see cref="EnterRoom"/> makes.</summary>
    public GameThread<PlayerGame> First => All[0];

    public GameThread<PlayerGame> Second => All[1];

    /// <summary>Their programs stand still and answer nobody.</summary>
    public HashSet<GameThread<PlayerGame>> Frozen { get; } = [];

    /// <summary>One frame of this length for everybody.</summary>
    public void Step(float seconds = 0.02f) => Together(game => game.World.Step(seconds));

    /// <summary>Plays on until something holds for every player.</summary>
    /// <param name="isDone">Asked on the player's own thread after each of his frames.</param>
    /// <param name="speed">Seconds in the games for each real one. A whole match needs no minutes.</param>
    /// <param name="patience">Seconds of <see cref="Patience"/>.</param>
    /// <param name="what">The condition's text.</param>
    public void Until(Func<PlayerGame, bool> isDone, float speed = 1, double patience = 15, [CallerArgumentExpression(nameof(isDone))] string what = "")
    {
        var waits = new Patience(patience);
        for (var last = Stopwatch.GetTimestamp(); ; Thread.Sleep(2))
        {
            var seconds = (float)Stopwatch.GetElapsedTime(last).TotalSeconds * speed;
            last = Stopwatch.GetTimestamp();
            var waiting = All.Count - Frozen.Count;
            Together(game =>
            {
                game.World.Step(Math.Min(seconds, LongestFrame));
                if (isDone(game))
                    Interlocked.Decrement(ref waiting);
            });
            if (waiting == 0)
                return;
            Assert.True(waits.Lasts(), $"Still not so for {waiting} players after {patience} s: {what}");
        }
    }

    /// <summary>Until everybody can be reached by chat. Their own word is not enough: the server may still be about to hear it.</summary>
    public void MeetInChat()
    {
        Together(_ => App.Instance.Get<ChatService>()!.SubscribeToChannel("here", 0, isPublic: false));
        Until(_ => App.Instance.Get<ChatService>()!.CanChatInChannel("here"));
    }

    /// <summary>Brings everybody into one room, without any search.</summary>
    public void EnterRoom(string name)
    {
        OpenRoom(name);
        JoinRoom(name);
    }

    /// <summary>The first player waits in a room, everybody else before it.</summary>
    public void OpenRoom(string name)
    {
        var address = Way ?? server.Server.Address;
        Together(game => Network.Client.Connect(new RoomConnection([address], new Credentials(game.Backend.PlayFabId!, game.Backend.PhotonAuthToken!), "1")));
        Until(_ => Network.Client.IsReadyToJoin);
        First.Do(_ => Network.Client.CreateRoom(new RoomOptions { Name = name }));
        Until(_ => Network.Client.State != ClientState.Joining);
        First.Do(_ => Network.Client.IsMessageQueueRunning = true);
    }

    /// <summary>All others come into the first player's room.</summary>
    public void JoinRoom(string name)
    {
        foreach (var other in All.Skip(1))
            other.Do(_ => Network.Client.JoinRoom(name));
        Until(_ => Network.Client.CurrentRoom?.PlayerCount == All.Count);
        Together(_ => Network.Client.IsMessageQueueRunning = true);
    }

    public void Dispose()
    {
        foreach (var player in All)
        {
            // The next ones at this server have the same names.
            player.Do(static game =>
            {
                if (game.Backend.IsOnline)
                    game.Backend.UpdateUserName($"Once {game.Backend.PlayFabId}");
            });
            player.Dispose();
        }
    }

    private GameThread<PlayerGame> Make(int number) => new(() =>
    {
        var game = new PlayerGame(null, server.Server.BackendAddress, files);
        game.LogIn();
        game.GiveFirstItems();
        game.Data.PlayerName = $"Player {number}";
        game.Until(() => game.Backend.PhotonAuthToken is not null);
        // Rooms and chat have another port here than the backend, which is connected already.
        PlayerBackend.Address = server.Server.Address;
        return game;
    });

    /// <summary>Does it in all games at once.</summary>
    public void Together(Action<PlayerGame> work) => Task.WhenAll(All.Except(Frozen).Select(player => player.Begin(work))).GetAwaiter().GetResult();
}
