using System.Globalization;
using Sixfold.Engine;

namespace Sixfold.Game.Tests.Stories;

/// <summary>
/// Lets chance look for what nobody thinks of: draws steps from a seed, and judges afterwards. What fails is told at the end with its seed
/// and steps, so that it can be told again; with several threads that is nearly the same story.
/// <para>SIXFOLD_STORIES names other seeds than the test's own: "7", "1000-1300" or "7 9 20-25". SIXFOLD_STORIES_LOG names a file that
/// gets each story as soon as it has ended.</para>
/// </summary>
/// <param name="steps">What may happen.</param>
/// <param name="begin">Makes the people and places of a story.</param>
/// <param name="judge">Called after the last step. What is wrong goes to <see cref="Story.Fail"/>.</param>
public sealed class StoryTeller<TStage>(IReadOnlyList<StoryStep<TStage>> steps, Func<Story, TStage> begin, Action<TStage, Story> judge)
    where TStage : IDisposable
{
    private static readonly AsyncLocal<Story?> Current = new();

    /// <summary>How many steps a story has.</summary>
    public int Length { get; init; } = 12;

    /// <summary>Parts of errors that what happens here provokes. All others are faults. The test itself is marked with <c>[Provokes("")]</c>.</summary>
    public IReadOnlyList<string> ProvokedErrors { get; init; } = [];

    /// <summary>Tells all, and fails when one of them did.</summary>
    /// <param name="seeds">Unless the environment names others.</param>
    public void Tell(params int[] seeds) => TellOnly(ReadSeeds(Environment.GetEnvironmentVariable("SIXFOLD_STORIES")) ?? seeds);

    internal void TellOnly(IEnumerable<int> seeds)
    {
        using var errors = Log.Listen(Hear);
        var failed = new List<Story>();
        foreach (var seed in seeds)
        {
            var story = Current.Value = new Story(seed);
            Tell(story);
            Current.Value = null;
            if (!story.IsSound)
                failed.Add(story);
            if (Environment.GetEnvironmentVariable("SIXFOLD_STORIES_LOG") is { Length: > 0 } file)
                File.AppendAllText(file, $"{story}\n\n");
        }

        Assert.True(failed.Count == 0, $"Failed: {string.Join(' ', failed.Select(static story => story.Seed))}\n{string.Join("\n\n", failed)}");
    }

    private static IEnumerable<int>? ReadSeeds(string? text) => string.IsNullOrWhiteSpace(text)
        ? null
        : text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries).SelectMany(static part =>
        {
            var ends = part.Split('-').Select(static end => int.Parse(end, CultureInfo.InvariantCulture)).ToArray();
            return Enumerable.Range(ends[0], ends[^1] - ends[0] + 1);
        });

    private void Tell(Story story)
    {
        try
        {
            using var stage = begin(story);
            for (var i = 0; i < Length; i++)
            {
                var step = Draw(stage, story.Chance);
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
