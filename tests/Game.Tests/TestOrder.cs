using System.Runtime.CompilerServices;

// Games fit beside each other, but those that play over the network count real seconds and would take them from each other.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
[assembly: Sixfold.Engine.Tests.NoUnexpectedErrors]

namespace Sixfold.Game.Tests;

internal static class TestOrder
{
    /// <summary>Tests keep their threads while they wait for servers inside this process, which need some too.</summary>
    [ModuleInitializer]
    internal static void LeaveThreadsForServers() => ThreadPool.SetMinThreads(32, 32);
}
