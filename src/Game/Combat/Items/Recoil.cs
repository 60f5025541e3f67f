using System.Numerics;

namespace Sixfold.Game.Combat;

/// <summary>
/// How a gun kicks. It takes some shots in a row until it kicks with all its force, and it forgets them quickly. Every burst climbs the
/// same way, so that a good hand can learn it.
/// </summary>
internal sealed class Recoil
{
    /// <summary>What each shot adds, of 1.</summary>
    private const float Raise = 0.2f;

    /// <summary>How fast it is forgotten, a second.</summary>
    private const float Damping = 3;

    private Random kicks = new(0);
    private float built;

    /// <summary>Degrees that the view climbs at most with a shot.</summary>
    public float Force { get; set; }

    /// <summary>Each weapon has its own way to climb.</summary>
    public int Seed { get; set; }

    /// <summary>To be called once for each shot.</summary>
    /// <returns>The degrees by which the view jumps, x to the right and y up, and how much of its force this shot has, 0 to 1.</returns>
    public (Vector2 Kick, float Strength) Next()
    {
        if (built < 0.05f)
            kicks = new Random(Seed);
        var strength = built;
        built = Math.Min(1, built + Raise);
        return (new Vector2(kicks.NextSingle() * 2 - 1, kicks.NextSingle() * Force) * strength, strength);
    }

    public void Settle(float seconds) => built = float.Lerp(built, 0, Math.Min(1, Damping * seconds));
}
