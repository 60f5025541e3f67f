using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Online.Rooms;
using Sixfold.Server.Tests;
using Wait = Sixfold.Server.Tests.Wait;

namespace Sixfold.Game.Tests.Match;

/// <summary>Something happens to the host while somebody else still loads the level. The server has no more patience than in play.</summary>
[Collection(nameof(Alone))]
public sealed class HandoverTests(TestServer server) : IClassFixture<TestServer>
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_loads_while_the_host_drops_for_a_moment_or_leaves_finds_one_whole_match(bool leaves)
    {
        var room = $"handover {leaves}";
        using var line = new BadNetwork(server.Server.Address.Port);
        using var game = new MatchGame(server, 2);
        game.Open(room, line.Address);
        game.Players.First.Do(static _ => MatchGame.LoadLevel());
        game.Players.Until(static _ => Network.Client.State == ClientState.Disconnected || MatchGame.IsFull, speed: 4, patience: 60);
        game.Join(game.Players.Second, room);
        game.Players.Second.Do(static _ => MatchGame.LoadLevel());
        if (leaves)
        {
            game.Players.First.Do(static _ => Network.Client.Disconnect());
        }
        else
        {
            line.IsCut = true;
            Wait.For(1.8, () => game.Players.Step());
            line.IsCut = false;
        }

        game.Players.Until(static _ => Network.Client.State == ClientState.Disconnected || (MatchGame.IsFull && MatchGame.Mode.GetOwnerPlayer() is not null), patience: 30);
        game.Players.Second.Do(_ =>
        {
            Assert.Equal(leaves ? 5 : 4, World.Current.FindAll<PhotonView>().Count(static view => view.RoomView?.Template == "Characters/Match/Bot"));
            Assert.Equal(6, MatchGame.Mode.playerGameInfos.Select(static info => info.photonViewId).Distinct().Count());
        });
        if (!leaves)
            Assert.Equal(game.Standings()[0], game.Standings()[1]);
    }
}
