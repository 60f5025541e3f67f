namespace Sixfold.Play;

/// <summary>Tests that play in a window: they need screen, mouse and keyboard for themselves.</summary>
[CollectionDefinition(nameof(Alone), DisableParallelization = true)]
public sealed class Alone;
