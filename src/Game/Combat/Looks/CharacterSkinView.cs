using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>A whole body that a fighter can show: the usual one, which wears clothes, or a costume.</summary>
public sealed class CharacterSkinView : Component
{
    /// <summary>What the player's own arms wear with this costume.</summary>
    public Material? sleeves;

    /// <inheritdoc cref="sleeves"/>
    public Material? gloves;

    public SkinPlayer? Player => Get<SkinPlayer>();

    public Animator? Animator => Get<Animator>();
}
