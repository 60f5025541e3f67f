namespace Sixfold.Game.Tests.Stories;

/// <param name="Members">Who was in the party then.</param>
internal sealed record Invitation(StoryPlayer From, StoryPlayer To, IReadOnlyList<StoryPlayer> Members, long Time);
