/*
 * Checks the rules that choose between two copies of a profile, on bare records without a running
 * game. Copy builds the records, the table Copies pairs them with the expected answer, and the
 * first test sends each pair through ProfileOrder.Compare and then asks IsBuiltOn whether the
 * winner contains the loser. A second test counts the purchases that the losing side would take
 * with it.
 */
using Sixfold.Game.Data;
using static Sixfold.Game.Data.ProfileOrder.Counts;

namespace Sixfold.Game.Tests.Profiles;

/// <summary>Which of two copies of a profile counts.</summary>
public sealed class ProfileOrderTests
{
    /// <summary>What a program that went by the clock wrote on an evening of 2026.</summary>
    private const long Clock = 1_790_000_000_000;

    /// <summary>
    /// In milliseconds, like Clock: 5 × 3,600 × 1,000.
    /// </summary>
    private const long FiveHours = 18_000_000;

    /// <summary>
    /// The changes are counts by device, and a copy continues another when none of its counts is
    /// lower. "a=9;b=1" continues "a=9", but "a=79" and "a=9;b=10" went apart, and there 5 matches
    /// beat 4 despite the lower revision. Zombie levels count as well: 3 matches and 4 levels beat
    /// 4 matches.
    /// </summary>
    public static TheoryData<string, UserRecord, UserRecord, object, bool> Copies => new()
    {
        { "the same", Copy(3, 20, "a=9"), Copy(3, 20, "a=9"), Here, true },
        { "there it went on", Copy(3, 20, "a=9"), Copy(3, 21, "a=9;b=1"), There, true },
        { "here it went on", Copy(4, 22, "a=11"), Copy(3, 20, "a=9"), Here, true },
        { "apart, and the longer evening was there", Copy(4, 90, "a=79"), Copy(5, 30, "a=9;b=10"), There, false },
        { "apart, and the longer evening was here", Copy(5, 30, "a=19"), Copy(4, 90, "a=9;b=70"), Here, false },
        { "apart, and equal", Copy(4, 30, "a=9;b=1"), Copy(4, 30, "a=10"), There, false },
        { "apart, and an evening of zombies was here", Copy(3, 30, "a=10", zombies: 4), Copy(4, 90, "a=9;b=9"), Here, false },
        { "the answer to an upload was lost, and more was saved", Copy(3, 21, "a=10"), Copy(3, 20, "a=9"), Here, true },
        { "deleted there", Copy(50, 900, "a=800;b=100"), Copy(0, 901, "a=800;b=100", deletions: 1, isEmpty: true), There, true },
        { "deleted here, and the server knows it not", Copy(1, 905, "a=804;b=100", deletions: 1), Copy(50, 900, "a=800;b=100"), Here, true },
        { "a server from yesterday's backup", Copy(9, 60, "a=40;b=20"), Copy(5, 40, "a=40"), Here, true },
        { "both of older programs", Copy(3, Clock), Copy(3, Clock + 1), There, false },
        { "there an older program went on", Copy(3, Clock + 1, "a=1"), Copy(3, Clock + FiveHours), There, false },
        { "there an older program had a wrong clock", Copy(8, Clock + 60, "a=60"), Copy(3, Clock + FiveHours), Here, false },
        { "two profiles", Copy(3, 20, "a=9"), Copy(8, 60, "a=60", id: "other"), AskPlayer, false },
        { "a device that has none yet", Copy(0, 0, isEmpty: true), Copy(8, 60, "a=60", id: "other"), There, true },
        { "an account that has none any more", Copy(3, 20, "a=9"), Copy(0, 60, "a=60", id: "other", isEmpty: true), Here, false },
    };

    [Theory]
    [MemberData(nameof(Copies))]
    public void The_longer_evening_counts_and_no_clock(string story, UserRecord here, UserRecord there, object counts, bool isContinued)
    {
        Assert.Equal((story, counts), (story, ProfileOrder.Compare(here, there)));
        // AskPlayer has no winner, so here stands in that place and the row expects false.
        var (winner, loser) = counts is There ? (there, here) : (here, there);
        // A loser that never held anything has nothing to lose and counts as continued, even under
        // another profile id. An emptied account with revision 60 doesn't pass as such and goes to
        // IsBuiltOn.
        Assert.Equal(isContinued, loser is { firstInitDone: false, totalGamePlayCount: 0, deletions: 0, revision: 0 } || ProfileOrder.IsBuiltOn(winner, loser));
    }

    /// <summary>
    /// The count goes one way: in the second row b is missing there and counts, while c is missing
    /// here and doesn't.
    /// </summary>
    [Theory]
    [InlineData("a;b;", "", 2)]
    [InlineData("a;b;", "a;c;", 1)]
    // A profile remembers only the last ones.
    [InlineData("a;b;c;", "c;d;e;", 0)]
    public void Only_purchases_that_are_missing_are_told(string here, string there, int missing) =>
        Assert.Equal(missing, ProfileLoss.Between(new UserRecord { deliveredPurchases = here }, new UserRecord { deliveredPurchases = there }).Purchases);

    private static UserRecord Copy(int matches, long revision, string changes = "", int deletions = 0, string id = "mine", bool isEmpty = false, int zombies = 0) => new()
    {
        profileId = id,
        deletions = deletions,
        totalGamePlayCount = matches,
        revision = revision,
        deviceChanges = changes,
        firstInitDone = !isEmpty,
        mapsPlayed = $$"""{"maps":[{"mapID":8,"playCount":{{zombies}}}]}""",
    };
}
