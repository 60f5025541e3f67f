using Sixfold.Online.Rooms;

namespace Sixfold.Server.Tests;

/// <summary>What a master can do to the match that others have come for. All times are seconds on the room's clock.</summary>
public sealed class MatchCourseTests
{
    private const int Waits = 0;
    private const int Loads = 4;
    private const int Runs = 1;
    private const int IsOver = 2;

    private static readonly MatchRules Rules = new GameServerOptions { DataFolder = "" }.RoomRules.Match!;

    [Theory]
    [InlineData("C7", IsOver, 125, true)]
    [InlineData("C7", IsOver, 60, false)]
    [InlineData("C7", Loads, 60, false)]
    [InlineData("C7", 3, 60, false)]
    [InlineData("C7", null, 60, false)]
    [InlineData("C2", 0, 20, true)]
    [InlineData("C2", 0, 60, false)]
    [InlineData("C2", 1, 60, true)]
    [InlineData("C6", -100f, 20, false)]
    [InlineData("C0", 5, 20, false)]
    [InlineData("C0", 4, 20, true)]
    [InlineData("C3", "another match", 20, false)]
    [InlineData("TP", 5, 20, true)]
    [InlineData("what no match has", 5, 20, false)]
    public void A_running_match_lasts_for_its_time(string key, object? value, double time, bool isAllowed) =>
        Assert.Equal(isAllowed, Match(Runs, start: 5).Allows(key, value, time));

    [Theory]
    [InlineData("C7", IsOver, false)]
    [InlineData("C7", Loads, true)]
    [InlineData("C7", Runs, true)]
    [InlineData("C6", 500f, false)]
    public void A_match_that_waits_can_only_begin(string key, object value, bool isAllowed) =>
        Assert.Equal(isAllowed, Match(Waits).Allows(key, value, 500));

    [Fact]
    public void The_servers_clock_counts()
    {
        var change = new Dictionary<string, object?> { ["C6"] = -100f };
        var match = Match(Runs);
        match.SetClock(change, 7);
        Assert.Equal((7f, true), (change["C6"], match.Allows("C6", change["C6"], 7)));
    }

    /// <summary>Its master sees to neither.</summary>
    [Theory]
    [InlineData(20, 0, null, null)]
    [InlineData(50, 0, "C2", 1)]
    [InlineData(100, 1, null, null)]
    [InlineData(135, 1, "C7", IsOver)]
    public void A_match_is_closed_and_ended_in_time(double time, int isClosed, string? key, int? value) =>
        Assert.Equal((key, value), Match(Runs, start: 5, isClosed).FindOverdue(time) is { } change ? (change.Key, change.Value) : (null, null as int?));

    [Theory]
    [InlineData("C6", 0f, true)]
    [InlineData("C6", -100f, false)]
    [InlineData("C7", IsOver, false)]
    [InlineData("what no match has", 1, false)]
    public void No_room_is_made_that_would_spoil_its_match(string key, object value, bool isAllowed) =>
        Assert.Equal(isAllowed, new MatchCourse(Rules, new Dictionary<string, object?> { ["C0"] = 4, ["C1"] = 0, ["C7"] = Waits, [key] = value }).CanBegin);

    private static MatchCourse Match(int state, float start = 0, int isClosed = 0) =>
        new(Rules, new Dictionary<string, object?> { ["C0"] = 4, ["C1"] = 0, ["C2"] = isClosed, ["C3"] = "match", ["C6"] = start, ["C7"] = state });
}
