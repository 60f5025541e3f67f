namespace Sixfold.Game.Data;

/// <summary>A product of stronger bullets and armour for a while.</summary>
public sealed class PremiumBulletsSettings : IAPProductSettings
{
    /// <summary>Seconds.</summary>
    public float armorDuration;

    public int bulletsCount;
}
