using Sixfold.Engine;

namespace Sixfold.Game.Match;

/// <summary>
/// What a player learns from matches with strangers in which he stood in no fight: for a while he plays against bots inside his own program, where
/// nobody else comes in. So whatever they do costs him one try.
/// </summary>
internal sealed class Caution
{
    /// <summary>Seconds. Once may be bad luck.</summary>
    private const double Once = 300;

    /// <inheritdoc cref="Once"/>
    private const double Longer = 1800;

    private int times;
    private double last = double.NegativeInfinity;

    public bool IsNeeded => Time.RealNow - last < (times > 1 ? Longer : Once);

    public void Learn()
    {
        times = Time.RealNow - last < Longer ? times + 1 : 1;
        last = Time.RealNow;
    }
}
