namespace Sixfold.Game.Core;

/// <summary>Two values that belong together and may change.</summary>
public sealed class Pair<TFirst, TSecond>(TFirst first, TSecond second)
{
    public TFirst First { get; set; } = first;

    public TSecond Second { get; set; } = second;
}
