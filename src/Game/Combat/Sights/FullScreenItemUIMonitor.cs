using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>Looks through the scope of a gun that enlarges much: its picture lies over the view, in which no hands are seen then.</summary>
public sealed class FullScreenItemUIMonitor : CharacterMonitor
{
    /// <summary>Seconds from the start of the aiming, while the gun comes up.</summary>
    public float delay = 0.13f;

    public SceneObject? scope;

    /// <summary>Shows the reticle that the player chose, among the scope's own lines.</summary>
    public RawImage? reticle;

    [Inject] private readonly GameSettings settings = null!;

    private float aimed;

    /// <summary>How much larger a shot makes the picture, of its size: the scope jumps at the eye.</summary>
    private Spring kick = new(4, 0.6f);

    protected override void OnAttachCharacter(SceneObject? character) => Show(false);

    protected override void Listen(SceneObject character, EventListener ears)
    {
        base.Listen(character, ears);
        ears.Hear(character, CharacterEvents.AddSecondaryForce, OnKick);
    }

    protected override void PoolUpdate()
    {
        var held = Character?.Get<Inventory>()?.Held;
        var isAiming = Character?.Get<CharacterLocomotion>() is { IsAiming: true, IsDead: false }
            && held?.Get<WeaponSettings>()?.WeaponUpgradeRecord?.weaponRecord?.WeaponAim >= WeaponAimType.X4;
        aimed = isAiming ? aimed + Time.Delta : 0;
        kick.Step(Time.Delta);
        Transform.LocalScale = Vector3.One + new Vector3(kick.Value.Z);
        Show(aimed >= delay);
        if (aimed >= delay)
            ShowReticle(held?.firstPersonObject?.Get<FirstPersonShootableWeaponProperties>()?.Reticle);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Show(false);
    }

    private void OnKick(Vector3 position, Vector3 angles)
    {
        if (!settings.IsStaticWeaponEnabled)
            kick.Push(position);
    }

    private void ShowReticle(Texture? chosen)
    {
        if (reticle is null || reticle.Picture == chosen)
            return;
        (reticle.Picture, reticle.Color) = (chosen, FirstPersonShootableWeaponProperties.ReticleColor);
        reticle.Enabled = chosen is not null;
    }

    private void Show(bool isShown)
    {
        scope?.SetActive(isShown);
        if (CameraObject?.Get<CameraController>()?.handsCamera is { } hands && hands.Enabled == isShown)
            hands.Enabled = !isShown;
    }
}
