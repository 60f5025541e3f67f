using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Ui;

/// <summary>Gives a camera the glow of weapons, if the player wants it. Only for whoever builds on the game, which itself uses <c>CameraPicture</c>.</summary>
public sealed class GlowChecker : Component
{
    public Camera? camera;

    /// <summary>Strength of the light that spills.</summary>
    public float intensity = 0.8f;

    /// <summary>How far it spills, 0 to 1.</summary>
    public float scattering = 0.5f;

    protected override void OnEnable()
    {
        if (!camera.Exists())
            return;
        var effects = camera.Get<CameraEffects>();
        if (!GameSettings.Instance.IsWeaponGlowEnabled)
        {
            // The camera's other effects stay.
            if (effects is not null)
                effects.glow = 0;
            return;
        }
        effects ??= camera.Owner.Add<CameraEffects>();
        (effects.glow, effects.glowSpread) = (intensity, scattering);
    }
}
