using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Arsenal;

/// <summary>What plays around items of a rarity.</summary>
public sealed class RarityEffect
{
    public ItemRarity rarity;
    public SceneObject? template;
}
