using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Tests.Match;

public sealed class MatchRecordsTests
{
    /// <summary>Another player's program wrote the room's rank, and may be one that knows only the shared ones.</summary>
    [Fact]
    public void Bots_of_any_room_have_a_rank_that_everybody_knows_and_a_weapon()
    {
        using var game = new PlayerGame();
        Network.Client.OfflineMode = true;
        game.Until(static () => Network.Client.IsReadyToJoin);
        Network.Client.CreateRoom(new RoomOptions());
        game.Until(static () => Network.Client.CurrentRoom is not null);
        foreach (var rank in (int[])[int.MinValue, 0, 2, 3, 7, 8, 500, int.MaxValue])
        {
            Network.Client.SetRoomProperties(new Dictionary<string, object?> { [RoomCodes.Rank] = rank });
            var bot = MatchRecords.OfBot(-1, new MatchLauncherService.SimplePlayer(true, "-1", "Bot", 0), 0, Network.Client.CurrentRoom!, []);
            Assert.True(bot.rank is >= 1 and <= PlayerRankTable.LastSharedRank && bot.TotalInventoryPrice > 0, $"{rank}: {bot.rank}, {bot.idWeaponUpgrades[0]}");
        }
    }
}
