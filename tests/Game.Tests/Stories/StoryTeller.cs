using System.Globalization;
using Sixfold.Engine;

namespace Sixfold.Game.Tests.Stories;

/// <summary>
/// Lets chance look for what nobody thinks of: draws steps from a seed, and judges afterwards. What fails is told at the end with its seed
/// and steps, so that it can be told again; with several threads that is nearly the same story.
/// <para>SIXFOLD_STORIES names other seeds than the test's own: "7", "1000-1300" or "7 9 20-25". Or it names a file with stories as they
/// are printed, or with nothing but steps, one a line: those are told again step by step, also when chance would tell others by now.
/// SIXFOLD_STORIES_LOG names a file that gets each story as soon as it has ended.</para>
/// </summary>
/// <param name="steps">What may happen.</param>
/// <param name="begin">Makes the people and places of a story.</param>
/// <param name="judge">Called after the last step. What is wrong goes to <see cref="Story.Fail"/>.</param>
public sealed class StoryTeller<TStage>(IReadOnlyList<StoryStep<TStage>> steps, Func<Story, TStage> begin, Action<TStage, Story> judge)
    where TStage : IDisposable
{
    private const int MostPauses = 40;

    private static readonly AsyncLocal<Story?> Current = new();

    /// <summary>How many steps a story has.</summary>
    public int Length { get; init; } = 12;

    /// <summary>Parts of errors that what happens here provokes. All others are faults. The test itself is marked with <c>[Provokes("")]</c>.</summary>
    public IReadOnlyList<string> ProvokedErrors { get; init; } = [];

    /// <summary>Lets a moment pass, where a story that is told again is ahead of what makes its next step possible.</summary>
    public Action<TStage> Pause { get; init; } = static _ => { };

    /// <summary>Tells all, and fails when one of them did.</summary>
    /// <param name="seeds">Unless the environment names others.</param>
    public void Tell(params int[] seeds)
    {
        var wanted = Environment.GetEnvironmentVariable("SIXFOLD_STORIES");
        if (File.Exists(wanted))
            TellAgain(File.ReadAllText(wanted));
        else
            TellOnly(string.IsNullOrWhiteSpace(wanted) ? seeds : ReadSeeds(wanted));
    }

    /// <param name="text">Stories as they are printed, or only steps, one a line.</param>
    public void TellAgain(string text)
    {
        var names = steps.ToDictionary(static step => step.Name);
        var told = new List<(int Seed, List<StoryStep<TStage>> Steps)> { (0, []) };
        foreach (var line in text.Split('\n'))
        {
            if (line.StartsWith("Story ", StringComparison.Ordinal))
                told.Add((int.Parse(line.Split(' ', ':')[1], CultureInfo.InvariantCulture), []));
            else if (names.TryGetValue(line.TrimStart([.. " .0123456789"]).TrimEnd(), out var step))
                told[^1].Steps.Add(step);
        }

        Tell(told.Where(static one => one.Steps.Count > 0).Select(one => (one.Seed, (Func<TStage, int, StoryStep<TStage>?>)((stage, i) => Follow(one.Steps, stage, i)))));
    }

    internal void TellOnly(IEnumerable<int> seeds) => Tell(seeds.Select(seed =>
    {
        // Not the story's own chance, so that the rest stays the same when it is told again.
        var chance = new Random(~seed);
        return (seed, (Func<TStage, int, StoryStep<TStage>?>)((stage, i) => i < Length ? Draw(stage, chance) : null));
    }));

    private static IEnumerable<int> ReadSeeds(string text) => text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries).SelectMany(static part =>
    {
        var ends = part.Split('-').Select(static end => int.Parse(end, CultureInfo.InvariantCulture)).ToArray();
        return Enumerable.Range(ends[0], ends[^1] - ends[0] + 1);
    });

    private void Tell(IEnumerable<(int Seed, Func<TStage, int, StoryStep<TStage>?> Next)> stories)
    {
        using var errors = Log.Listen(Hear);
        var failed = new List<Story>();
        foreach (var (seed, next) in stories)
        {
            var story = Current.Value = new Story(seed);
            Tell(story, next);
            Current.Value = null;
            if (!story.IsSound)
                failed.Add(story);
            if (Environment.GetEnvironmentVariable("SIXFOLD_STORIES_LOG") is { Length: > 0 } file)
                File.AppendAllText(file, $"{story}\n\n");
        }

        Assert.True(failed.Count == 0, $"Failed: {string.Join(' ', failed.Select(static story => story.Seed))}\n{string.Join("\n\n", failed)}");
    }

    private void Tell(Story story, Func<TStage, int, StoryStep<TStage>?> next)
    {
        try
        {
            using var stage = begin(story);
            for (var i = 0; next(stage, i) is { } step; i++)
            {
                story.Note(step.Name);
                step.Do(stage);
            }

            story.Note("The end.");
            judge(stage, story);
        }
        catch (Exception error)
        {
            story.Fail(error.ToString());
        }
    }

    private StoryStep<TStage>? Follow(List<StoryStep<TStage>> told, TStage stage, int place)
    {
        if (place >= told.Count)
            return null;
        for (var pauses = 0; !told[place].IsPossible(stage); pauses++)
        {
            if (pauses == MostPauses)
                throw new InvalidOperationException($"It isn't possible here: {told[place].Name}");
            Pause(stage);
        }

        return told[place];
    }

    private StoryStep<TStage> Draw(TStage stage, Random chance)
    {
        var left = steps.ToList();
        while (left.Count > 0)
        {
            var place = chance.Next(left.Sum(static step => step.Weight));
            var drawn = left.First(step => (place -= step.Weight) < 0);
            if (drawn.IsPossible(stage))
                return drawn;
            left.Remove(drawn);
        }

        throw new InvalidOperationException("Nothing is possible any more.");
    }

    private void Hear(LogEntry entry)
    {
        var text = $"{entry.Text}\n{entry.Stack}".TrimEnd();
        if (entry.Level == LogLevel.Error && Current.Value is { } story && !ProvokedErrors.Any(text.Contains))
            story.Fail(text);
    }
}
