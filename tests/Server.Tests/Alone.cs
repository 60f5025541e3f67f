using Xunit.Sdk;

namespace Sixfold.Server.Tests;

/// <summary>Tests that measure real seconds. They come one by one, when no other test of this process needs the machine.</summary>
[CollectionDefinition(nameof(Alone), DisableParallelization = true)]
public sealed class Alone
{
    private const int Tries = 6;

    /// <summary>
    /// Whatever else the machine does makes a measurement worse and never better, so a single good one proves what it is about,
    /// and a fault spoils all of them.
    /// </summary>
    /// <param name="measure">Is told which try it is, from 1.</param>
    internal static void Measure(Action<int> measure)
    {
        for (var number = 1; ; number++)
        {
            try
            {
                measure(number);
                return;
            }
            catch (XunitException) when (number < Tries)
            {
            }
        }
    }
}
