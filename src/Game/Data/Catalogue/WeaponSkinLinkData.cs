using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>The material that covers one mesh of a weapon.</summary>
public sealed record WeaponSkinLinkData(int meshIndex, Material material);
