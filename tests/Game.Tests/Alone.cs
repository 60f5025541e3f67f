namespace Sixfold.Game.Tests;

/// <summary>
/// Tests that others would disturb. Those that play in rooms of a server count real seconds; those that count garbage need code
/// that the runtime has finished, which waits while other tests bring new one. In a process they come last, one by one.
/// </summary>
[CollectionDefinition(nameof(Alone), DisableParallelization = true)]
public sealed class Alone;
