namespace Sixfold.Server.Tests;

/// <summary>Takes many lines at once, where a test needs them and not the hour in which people write them.</summary>
public sealed class TalkativeServer : TestServer
{
    protected override double LinesAtOnce => 1000;
}
