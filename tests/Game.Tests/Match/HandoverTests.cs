/*
 * Lets the host drop out or leave while a second player is still loading, and checks that the
 * match ends up whole, with a place for everyone. The order is what counts: the room is opened,
 * the guest joins, the host is disturbed, and only then does the guest load the level. The local
 * function Begin starts the host's match either before or after the disturbance.
 */
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Online.Rooms;
using Sixfold.Server.Tests;
using Wait = Sixfold.Server.Tests.Wait;

namespace Sixfold.Game.Tests.Match;

/// <summary>Something happens to the host while the other player still loads the level. The server is as impatient as in play.</summary>
[Collection(nameof(Alone))]
public sealed class HandoverTests(TestServer server) : IClassFixture<TestServer>
{
    /// <summary>What happens to the host, and whether the host's match runs before the other player comes.</summary>
    [Theory]
    [InlineData("drops", true)]
    [InlineData("leaves", true)]
    [InlineData("drops", false)]
    public void Whoever_loads_meanwhile_finds_one_whole_match(string happens, bool isRunning)
    {
        var room = $"{happens} {isRunning}";
        using var line = new BadNetwork(server.Server.Address.Port);
        using var game = new MatchGame(server, 2);
        game.Open(room, line.Address);
        if (isRunning)
            Begin();
        game.Join(game.Players.Second, room);
        if (happens == "leaves")
            game.Players.First.Do(static _ => Network.Client.Disconnect());
        else
            line.IsCut = true;
        if (!isRunning)
            Begin();
        game.Players.Second.Do(static _ => MatchGame.LoadLevel());
        // The cut line stays dead for 1.8 seconds while both clients keep stepping, and then works
        // again, so this host can carry on in the same match.
        if (line.IsCut)
            Wait.For(1.8, () => game.Players.Step());
        line.IsCut = false;

        game.Players.Until(static _ => Network.Client.State == ClientState.Disconnected || (MatchGame.IsFull && MatchGame.Mode.GetOwnerPlayer() is not null), patience: 30);
        game.Players.Second.Do(_ =>
        {
            // Six places less the people: a host who left leaves one player and five bots, one who
            // dropped briefly leaves two and four. Six different view ids show that no two records
            // share a character.
            Assert.Equal(happens == "leaves" ? 5 : 4, World.Current.FindAll<PhotonView>().Count(static view => view.RoomView?.Template == "Characters/Match/Bot"));
            Assert.Equal(6, MatchGame.Mode.playerGameInfos.Select(static info => info.photonViewId).Distinct().Count());
        });
        if (happens != "leaves")
            Assert.Equal(game.Standings()[0], game.Standings()[1]);

        void Begin()
        {
            game.Players.First.Do(static _ => MatchGame.LoadLevel());
            // Only the master has to wait here. With the line cut he cannot be expected to spawn,
            // so a game mode is enough.
            game.Players.Until(_ => Network.Client.State != ClientState.InRoom || !Network.Client.IsMasterClient
                || (line.IsCut ? GameModeManager.CurrentGameMode is not null : GameModeManager.CurrentGameMode is { playerSpawnState: PlayerSpawnStates.Spawned }), patience: 30);
        }
    }

    /// <summary>He loads for so long that another takes the post, who then leaves. Meanwhile he thinks that he is still host.</summary>
    [Fact]
    public void Who_is_host_again_gives_a_place_to_everybody_who_still_waits()
    {
        using var game = new MatchGame(server, 2);
        var (host, guest) = (game.Players.First, game.Players.Second);
        game.Open("again");
        // Joins before the guest and so is next in line to become host.
        using var heir = new RoomPlayer(server, "heir").Connect().Join("again");
        heir.Client.IsMessageQueueRunning = false;
        heir.Client.IsMessageQueueRunning = true;
        game.Join(guest, "again");

        // With his queue stopped the host does not hear that he has lost the post.
        host.Do(static _ => Network.Client.IsMessageQueueRunning = false);
        guest.Do(static _ => MatchGame.LoadLevel());
        var frames = 0;
        // The guest gets more than twenty checks with a game mode and is then frozen, still
        // waiting for a place.
        Until(_ => Network.Client.LocalPlayer.ActorNumber == 1 || (GameModeManager.CurrentGameMode is not null && ++frames > 20));
        game.Players.Frozen.Add(guest);
        Until(_ => heir.Client.IsMasterClient);
        host.Do(static _ => MatchGame.LoadLevel());
        Until(static _ => GameModeManager.CurrentGameMode is not null && !Network.Client.IsMasterClient);
        // The heir's departure makes the first player host again, and he must now serve the guest
        // too.
        heir.Dispose();
        game.Players.Frozen.Clear();
        game.Players.Until(static _ => GameModeManager.CurrentGameMode is { playerSpawnState: PlayerSpawnStates.Spawned }, patience: 30);

        // The heir is a bare client that the game's steps do not serve, so it is polled at each
        // check.
        void Until(Func<PlayerGame, bool> isSo) => game.Players.Until(
            player =>
            {
                lock (heir)
                    heir.Client.Poll();
                return isSo(player);
            },
            patience: 30);
    }
}
