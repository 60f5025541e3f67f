using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>Changes the camera's picture as the match asks for it over the bus: its colours, and the glow of weapons.</summary>
public sealed class CameraPicture : DIBehaviour
{
    /// <summary>The strongest colours that still look like the world's own.</summary>
    private const float StrongerColours = 0.4f;

    [Inject] private readonly GameSettings gameSettings = null!;

    private CameraEffects? effects;
    private float ownGlow;

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        effects = Get<CameraEffects>();
        ownGlow = effects?.glow ?? 0;
        Subscribe(NotificationType.ChangeCameraRenderMaterial, (_, _) => effects?.FadeGreyScale(0, 0));
        Subscribe(NotificationType.ChangeCameraRenderMaterialValue, OnValue);
        Subscribe(NotificationType.ChangeGlowIntensity, OnGlow);
    }

    private void OnValue(NotificationType type, NotificationParams? data)
    {
        if (data is ChangeCameraRenderMaterialValueParams { ValueName: CameraControllerHandler.GreyScale, Value: float value, Time: var seconds })
            effects?.FadeGreyScale(value < 0 ? value * StrongerColours : value, seconds);
    }

    /// <summary>
    /// Receives the weapon's glow as a share of the strongest in the settings; below 0 means that there is no glowing weapon.
    /// </summary>
    private void OnGlow(NotificationType type, NotificationParams? data)
    {
        if (effects is not null && data?.GetData is float intensity)
            effects.glow = ownGlow + Math.Clamp(intensity / gameSettings.MaxGlowPower, 0, 1);
    }
}
