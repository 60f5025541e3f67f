namespace Sixfold.Game.Tests.Stories;

/// <summary>Who takes part in a story, and how it begins.</summary>
/// <param name="Names">The first letters differ.</param>
/// <param name="Friendships">Pairs of first letters, as "AB BC". Blank when all are friends.</param>
/// <param name="IsTogether">They are in one party already, which any of them may lead.</param>
internal sealed record PartyCast(string[] Names, string Friendships, bool IsTogether)
{
    public static readonly string[] Everybody = ["Ann", "Bob", "Cid", "Dan"];

    private static readonly PartyCast[] All =
    [
        new(Everybody[..3], "", IsTogether: false),
        new(Everybody[..3], "", IsTogether: true),
        new(Everybody[..3], "AB BC", IsTogether: true),
        new(Everybody, "", IsTogether: true),
        new(Everybody, "AB BC CD BD", IsTogether: true),
    ];

    public static PartyCast Of(Story story) => All[story.Seed % All.Length];

    public bool AreFriends(StoryPlayer one, StoryPlayer other) => one != other && (Friendships.Length == 0
        || Friendships.Split(' ').Any(pair => pair.Contains(one.Name[0], StringComparison.Ordinal) && pair.Contains(other.Name[0], StringComparison.Ordinal)));
}
