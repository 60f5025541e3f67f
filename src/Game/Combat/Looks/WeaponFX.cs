using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>Lets a gun in the player's own hands glow: stronger and quicker with every kill of a life.</summary>
public sealed class WeaponFX : DIBehaviour
{
    /// <summary>Pulses of the calm gun, in radians a second.</summary>
    private const float DefaultSpeed = 2;

    /// <summary>Of the light on the gun's edges, at rest and once the glow has reached its most. Its own paint and the sight's glass stay clear.</summary>
    private const float CalmStrength = 0.2f, MostStrength = 0.8f;

    private static readonly Color Light = new(1, 0.55f, 0.14f);

    [Inject] private readonly GameSettings gameSettings = null!;

    private readonly List<MeshRenderer> renderers = [];
    private float speed = DefaultSpeed, phase;

    public int CurrentKills { get; private set; }

    /// <summary>As the camera's picture is told; below 0 is as without any glow.</summary>
    public float CurrentGlowPower { get; private set; }

    /// <summary>Lets a gun glow that can, if the player wants to see that.</summary>
    public static void PutOn(Item item, WeaponRecord? weapon)
    {
        if (weapon is { haveGlow: true } && GameSettings.Instance.IsWeaponGlowEnabled)
            (item.Get<WeaponFX>() ?? item.Owner.Add<WeaponFX>()).Init();
    }

    /// <summary>To be called once the gun has all its parts; what hangs on it later doesn't glow.</summary>
    public void Init()
    {
        if (renderers.Count == 0)
            Get<Item>()?.firstPersonObject?.GetAllInChildren(renderers, evenInactive: true);
        ResetToDefault();
    }

    /// <summary>For a gun that is taken in hand, and for a new life.</summary>
    public void ResetToDefault()
    {
        (CurrentKills, CurrentGlowPower, speed) = (0, 0, DefaultSpeed);
        Show();
        Tell(-1);
    }

    /// <param name="kills">In this life. More than the settings' most change nothing.</param>
    public void SetFXIntensivity(int kills)
    {
        if (kills > gameSettings.MaxKillsPerLive)
            return;
        CurrentKills = kills;
        speed = kills == 0 ? DefaultSpeed : speed + Step(gameSettings.MaxSpeedAnimation);
        CurrentGlowPower = kills == 0 ? -1 : CurrentGlowPower + Step(gameSettings.MaxGlowPower);
        Show();
        Tell(CurrentGlowPower);
    }

    protected override void OnFrame()
    {
        if (Get<Item>() is not { IsEquipped: true })
            return;
        phase = (phase + speed * Time.Delta) % MathF.Tau;
        Show();
    }

    private float Step(float most) => Math.Max(most, gameSettings.MaxKillsPerLive) / Math.Min(most, gameSettings.MaxKillsPerLive);

    private void Show()
    {
        var strength = float.Lerp(CalmStrength, MostStrength, Math.Clamp(CurrentGlowPower / gameSettings.MaxGlowPower, 0, 1)) * (0.75f + 0.25f * MathF.Sin(phase));
        foreach (var renderer in renderers)
            renderer.rim = Light with { A = strength };
    }

    /// <param name="intensity">Below 0 for what doesn't glow.</param>
    internal static void Tell(float intensity) => App.Instance.Dispatch(NotificationType.ChangeGlowIntensity, new NotificationParams(intensity));
}
