namespace Sixfold.Game.Tests.Stories;

/// <summary>Something that people do or suffer.</summary>
/// <param name="Name">Who does what, as it stands in the report.</param>
/// <param name="Weight">How often it is drawn, beside the other steps' weights.</param>
/// <param name="IsPossible">Asked each time it is drawn. Draws nothing itself, or the same seed tells another story.</param>
/// <param name="Do">Returns when the next step may begin.</param>
public sealed record StoryStep<TStage>(string Name, int Weight, Func<TStage, bool> IsPossible, Action<TStage> Do);
