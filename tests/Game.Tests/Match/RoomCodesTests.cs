using Sixfold.Game.Match;
using Sixfold.Game.Tests.Data;
using Sixfold.Server;

namespace Sixfold.Game.Tests.Match;

public sealed class RoomCodesTests
{
    [Fact]
    public void The_server_which_cannot_see_the_game_guards_what_the_game_writes()
    {
        var rules = new GameServerOptions { DataFolder = "" }.RoomRules;
        Assert.All(rules.MemberObjects.Keys, static template => Assert.True(File.Exists(Path.Combine(Repository.Root, "content", template + ".xml")), template));
        Assert.Equal([(byte)PhotonNetEvents.START_LOAD, (byte)PhotonNetEvents.CANCEL_LOAD], rules.MasterEvents);
        Assert.Equal((byte)PhotonNetEvents.WAITS_FOR_TEAM, rules.WaitingEvent);
        Assert.Equal((RoomCodes.PlayFabId, RoomCodes.Team), (rules.UserIdProperty, rules.TeamProperty));
    }
}
