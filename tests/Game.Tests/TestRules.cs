using System.Runtime.CompilerServices;

[assembly: Sixfold.Engine.Tests.NoUnexpectedErrors]

namespace Sixfold.Game.Tests;

internal static class TestRules
{
    /// <summary>Tests keep their threads while they wait for servers inside this process, which need some too.</summary>
    [ModuleInitializer]
    internal static void LeaveThreadsForServers() => ThreadPool.SetMinThreads(32, 32);
}
