using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>A whole body that a fighter can show: the usual one, which wears clothes, or a costume.</summary>
public sealed class CharacterSkinView : Component
{
    /// <summary>What the player's own arms wear with this costume.</summary>
    public Material? sleeves;

    /// <inheritdoc cref="sleeves"/>
    public Material? gloves;

    /// <summary>Metres by which its helmet stands out from a fighter's own head.</summary>
    public float helmet;

    public SkinPlayer? Player => Get<SkinPlayer>();

    public Animator? Animator => Get<Animator>();
}
