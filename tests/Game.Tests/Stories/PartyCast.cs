namespace Sixfold.Game.Tests.Stories;

/// <summary>Who takes part in a story, and how it begins.</summary>
/// <param name="Names">The first letters differ.</param>
/// <param name="Friendships">Pairs of first letters, as "AB BC". Blank when all are friends.</param>
/// <param name="Parties">How many parties they are in already, each of which any of its members may lead.</param>
internal sealed record PartyCast(string[] Names, string Friendships, int Parties)
{
    public static readonly string[] Everybody = ["Ann", "Bob", "Cid", "Dan", "Eve", "Fay"];

    private static readonly PartyCast[] All =
    [
        new(Everybody[..4], "", Parties: 0),
        new(Everybody[..4], "", Parties: 1),
        new(Everybody[..4], "AB CD BC", Parties: 2),
        new(Everybody[..4], "AB BC CD BD", Parties: 1),
        new(Everybody, "", Parties: 1),
        new(Everybody[..3], "AB BC", Parties: 1),
    ];

    public static PartyCast Of(Story story) => All[story.Seed % All.Length];

    public bool AreFriends(StoryPlayer one, StoryPlayer other) => one != other && (Friendships.Length == 0
        || Friendships.Split(' ').Any(pair => pair.Contains(one.Name[0], StringComparison.Ordinal) && pair.Contains(other.Name[0], StringComparison.Ordinal)));
}
