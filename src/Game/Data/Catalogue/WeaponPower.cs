namespace Sixfold.Game.Data;

/// <summary>The number that players compare weapons by.</summary>
internal static class WeaponPower
{
    /// <param name="damage">Of a shot with all its pellets.</param>
    /// <param name="rate">Seconds between shots.</param>
    /// <param name="delay">Seconds on target before each.</param>
    /// <param name="reload">What the time for a reload is multiplied by.</param>
    /// <param name="distance">Metres that a bullet flies.</param>
    /// <param name="headFactor">What a hit on the head multiplies the damage by.</param>
    public static int Of(float damage, int clipSize, float rate, float delay, float reload, float distance, float headFactor)
    {
        var clipSeconds = reload + (rate * (clipSize - 1) + delay * clipSize);
        return (int)MathF.Round(damage * (clipSize / clipSeconds) * MathF.Pow(distance / 25, 0.3f) * MathF.Pow(headFactor, 0.2f));
    }
}
