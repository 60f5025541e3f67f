namespace Sixfold.Engine.Tests;

/// <summary>Tests play as in a program that has run for a month: a moment that is told too coarsely fails them.</summary>
internal static class LateClock
{
    /// <summary>Seconds.</summary>
    public const double Start = 30 * 24 * 3600;
}
