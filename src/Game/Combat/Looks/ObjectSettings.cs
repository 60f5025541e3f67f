using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>
/// How finely light falls on a model: a weapon, a mask. The player's option rules all surfaces at any time, so a model needs this only to
/// stay below it, or to be on show.
/// </summary>
public sealed class ObjectSettings : Component
{
    /// <summary>At most; the highest leaves it to the player's option.</summary>
    [Authored] private QualityType forceQuality = QualityType.High;

    private readonly List<Renderer> renderers = [];
    private bool isInLobby;

    /// <param name="quality">At most. Paints with a surface of their own keep it.</param>
    /// <param name="inLobby">It is looked at from all sides: its shine stays with the viewer.</param>
    public void SetShaderForDefaultMaterials(QualityType quality, bool inLobby)
    {
        (forceQuality, isInLobby) = (quality, inLobby);
        Owner.GetAllInChildren(renderers, evenInactive: true);
        foreach (var renderer in renderers)
            (renderer.shading, renderer.isOnShow) = ((Detail)quality, inLobby);
        renderers.Clear();
    }

    /// <summary>By then the model has all its parts.</summary>
    protected override void OnEnable() => SetShaderForDefaultMaterials(forceQuality, isInLobby);
}
