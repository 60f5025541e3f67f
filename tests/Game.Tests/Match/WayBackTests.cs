using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Players;
using Sixfold.Game.Tests.Profiles;
using static Sixfold.Game.Tests.Match.LobbyOf;

namespace Sixfold.Game.Tests.Match;

[Collection(nameof(Alone))]
public sealed class WayBackTests(PatientServer server) : IClassFixture<PatientServer>
{
    /// <summary>What happens in a match, one after the other, and whether it would go on then without the first player.</summary>
    private static readonly (string Name, Action<OnlinePlayers> Happen, bool GoesOn)[] Course =
    [
        ("he fights bots", static players => players.First.Do(static game => Begin(game, "")), false),
        ("another comes", Follow, true),
        ("that one leaves", static players => players.Second.Do(static _ => Rooms.CancelSearching()), false),
        ("he comes again", Follow, true),
        ("he begins another, and friends are on their way", static players => players.First.Do(static game =>
        {
            game.Parties.Open(null, null);
            game.Parties.Current!.AddMember("b", "Bea", 0, 0);
            Begin(game, "");
        }), true),
        ("the result is booked", static players => players.First.Do(static _ => Rooms.ForgetRoom()), false),
    ];

    /// <summary>At any moment the program may be killed.</summary>
    [Fact]
    public void A_way_back_is_kept_only_into_a_match_that_goes_on_without_the_player()
    {
        using var players = new OnlinePlayers(server);
        players.Together(game => game.EnterLobby(server));
        foreach (var (name, happen, goesOn) in Course)
        {
            happen(players);
            players.Step();
            players.First.Do(game => game.Until(() => Rooms.HasWayBack == goesOn, name));
        }
    }

    private static void Follow(OnlinePlayers players)
    {
        var match = players.First.Do(static _ => Network.Client.CurrentRoom!.Name);
        players.Second.Do(game => Begin(game, match));
    }

    /// <param name="match">Blank for a new one.</param>
    private static void Begin(PlayerGame game, string match)
    {
        const int Map = (int)SceneIds.BlueprintDeathmatchLevels.BlueprintA;
        if (match.Length == 0)
            Rooms.ConnectAndJoinRandomRoom(Map, (int)GameModes.Blueprint, static _ => { });
        else
            Rooms.ConnectAndJoinRoom("", match, Map, (int)GameModes.Blueprint, static _ => { });
        game.Until(static () => Network.Client is { CurrentRoom: not null, IsMessageQueueRunning: false });
        // As once the level is there.
        Network.Client.IsMessageQueueRunning = true;
    }
}
