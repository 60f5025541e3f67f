using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>How a reward shows on a card.</summary>
/// <param name="item_glow_icon">The light behind the icon; null for none.</param>
/// <param name="item_rarity_color">Tints that light.</param>
public readonly record struct RewardIconsInfo(Sprite? item_icon, Sprite? item_glow_icon, Color item_rarity_color);
