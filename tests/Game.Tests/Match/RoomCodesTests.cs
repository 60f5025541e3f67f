using Sixfold.Game.Data;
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
        Assert.Equal((RoomCodes.PlayFabId, RoomCodes.Team), (rules.UserIdProperty, rules.TeamProperty));
        var match = rules.Match!;
        Assert.Equal((RoomCodes.State, RoomCodes.StartTime, RoomCodes.IsClosed), (match.StateProperty, match.StartProperty, match.ClosedProperty));
        Assert.Equal(RoomCodes.Token, match.TokenProperty);
        Assert.Equal([RoomCodes.Level, RoomCodes.Mode, RoomCodes.Token], match.FixedProperties);
        Assert.Equal([RoomCodes.IsClosed, RoomCodes.Rank, RoomCodes.Reserved, RoomCodes.Points, RoomCodes.Form], match.OtherProperties);
        Assert.Equal([GameState.Prepare, GameState.Loading, GameState.Play, GameState.Finish], match.States.Cast<GameState>());
        var settings = new GameSettings();
        Assert.InRange(settings.GamePlayDuration - match.Length.TotalSeconds, 1, 10);
        Assert.Equal(settings.GamePlayDuration - settings.CloseRoomTime, match.OpenTime.TotalSeconds);
        var developers = new ApplicationSettings();
        developers.BecomeDevelopers();
        Assert.Equal(developers.appVersionPUN, rules.DevelopersVersion);
    }
}
