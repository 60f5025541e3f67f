namespace Sixfold.Game.Combat;

/// <summary>On the gun that the others see.</summary>
public sealed class ThirdPersonShootableWeaponProperties : ShootableWeaponProperties;
