using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Match;
using Sixfold.Game.Players;

namespace Sixfold.Game.Tests.Players;

[Collection(nameof(Alone))]
public sealed class OnlinePlayersTests(PatientServer server) : IClassFixture<PatientServer>
{
    [Fact]
    public void Two_players_in_one_process_are_two()
    {
        using var players = new OnlinePlayers(server);
        players.First.Do(game => game.Data.AddCurrency(MoneyType.SoftCurrency, 500));
        players.EnterRoom("both");

        var seen = players.All.Select(player => player.Do(game => (game.Backend.PlayFabId, game.Data.SoftCurrency, Network.Client.LocalPlayer.ActorNumber, Network.Client.IsMasterClient))).ToList();
        Assert.NotEqual(seen[0].PlayFabId, seen[1].PlayFabId);
        Assert.Equal(seen[0].SoftCurrency, seen[1].SoftCurrency + 500);
        Assert.Equal([(1, true), (2, false)], seen.Select(one => (one.ActorNumber, one.IsMasterClient)));
    }

    [Fact]
    public void Others_in_the_room_learn_at_once_what_a_player_takes_along()
    {
        using var players = new OnlinePlayers(server);
        players.EnterRoom("armed");
        players.First.Do(game =>
        {
            var swift = DBManager.weaponTable.GetRecordByWeaponName("Swift")!.item!;
            Belongings.Give(swift, 1);
            Equipment.Wear(swift, App.Instance.Get<INetService>()!);
        });
        players.Until(_ => Network.Client.CurrentRoom!.Players.First(player => player.ActorNumber == 1).Properties.GetValueOrDefault("WU") is int[] weapons && weapons[(int)WeaponClass.MachineGun] == 36);
    }
}
