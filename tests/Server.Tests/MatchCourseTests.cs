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
    [InlineData("C2", 1, 20, false)]
    [InlineData("C2", 1, 45, true)]
    [InlineData("C6", -100f, 20, false)]
    [InlineData("C0", 5, 20, false)]
    [InlineData("C0", 4, 20, true)]
    [InlineData("TP", 5, 20, true)]
    public void A_running_match_lasts_and_stays_open_for_its_time(string key, object? value, double time, bool isAllowed)
    {
        var room = new Room();
        room.Set("C7", Runs, 5);
        room.Set("C6", -100f, 5.1);
        Assert.Equal(5.1f, room.Properties["C6"]);
        Assert.Equal(isAllowed, room.Course.Allows(new Dictionary<string, object?> { [key] = value }, time));
        Assert.Equal((false, true), (room.Course.IsLate(30), room.Course.IsLate(40)));
    }

    [Theory]
    [InlineData("C7", IsOver, false)]
    [InlineData("C2", 1, false)]
    [InlineData("C6", 500f, false)]
    [InlineData("C7", Loads, true)]
    [InlineData("C7", Runs, true)]
    public void A_match_that_waits_can_only_begin(string key, object value, bool isAllowed)
    {
        var room = new Room();
        Assert.Equal(isAllowed, room.Course.Allows(new Dictionary<string, object?> { [key] = value }, 500));
        Assert.False(room.Course.MayClose);
    }

    [Theory]
    [InlineData(Waits, 0f, 4, true)]
    [InlineData(Loads, 0f, 4, true)]
    [InlineData(Runs, 0f, 4, false)]
    [InlineData(Waits, -100f, 4, false)]
    [InlineData(Waits, 0f, 4f, false)]
    public void No_room_seems_to_be_what_it_is_not(int state, float start, object level, bool isAllowed) =>
        Assert.Equal(isAllowed, MatchCourse.CanBegin(Rules, new Dictionary<string, object?> { ["C0"] = level, ["C1"] = 0, ["C6"] = start, ["C7"] = state }));

    private sealed class Room
    {
        public Room() => Course = new MatchCourse(Rules, Properties);

        public Dictionary<string, object?> Properties { get; } = new() { ["C0"] = 4, ["C1"] = 0, ["C2"] = 0, ["C6"] = 0f, ["C7"] = Waits };

        public MatchCourse Course { get; }

        public void Set(string key, object value, double time)
        {
            var changes = new Dictionary<string, object?> { [key] = value };
            Assert.True(Course.Allows(changes, time));
            Properties[key] = value;
            Course.Note(changes, time);
        }
    }
}
