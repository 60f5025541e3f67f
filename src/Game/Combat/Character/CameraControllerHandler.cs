/*
 * Follows the character that the camera shows and turns its events into fades of one named picture
 * value, which go over the bus to CameraPicture. OnAttachCharacter drops the listeners of the last
 * character, keeps the input and health of the next, and lets Refresh decide whether the component
 * is enabled. Hits and heals pass through ShowHealth, Show and Fade, and a delayed Resume brings
 * the colours back. Adrenaline blocks ShowHealth and sends its own fade.
 */
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Combat;

/// <summary>
/// Shows the player's condition in the picture: it loses its colours with the health, and has stronger ones under adrenaline. Also applies
/// the sensitivity of the player's options. Works while a living character is attached.
/// </summary>
public sealed class CameraControllerHandler : DIBehaviour
{
    /// <summary>The named value that takes the colours out of the picture.</summary>
    internal const string GreyScale = "_GrayScale";

    [Inject] private readonly GameSettings gameSettings = null!;

    private readonly EventListener ears = new();
    private CameraController? camera;
    private SceneObject? character;
    private PlayerInput? input;
    private Attribute? health;
    private bool isInputEnabled = true;
    private bool isActive;
    private bool isOnAdrenaline;

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        camera = Get<CameraController>();
        NamedEvents.Register(Owner, CharacterEvents.CameraAttachCharacter, OnAttachCharacter);
        Subscribe(NotificationType.OnGameStart, (_, _) => Play(GameSoundsData.Instance.GameStart));
        Subscribe(NotificationType.OnGameSensitivityChanged, (_, _) => ApplySensitivity());
        // Comes before the attachment: with no character yet, OnAttachCharacter returns early and
        // never reaches Refresh.
        Enabled = false;
        OnAttachCharacter(camera?.Character);
    }

    protected override void OnEnable() => ApplySensitivity();

    protected override void OnDestroy()
    {
        // Stops the listeners, so that a character that outlives the camera no longer calls this
        // object.
        OnAttachCharacter(null);
        base.OnDestroy();
    }

    private void OnAttachCharacter(SceneObject? next)
    {
        if (next == character)
            return;
        ears.Stop();
        character = next;
        input = next?.Get<PlayerInput>();
        health = next?.Get<AttributeManager>()?.GetAttribute("Health");
        (isActive, isInputEnabled, isOnAdrenaline) = (next is { IsActiveInHierarchy: true }, true, false);
        if (next is not null)
            Listen(next);
        Refresh();
    }

    private void Listen(SceneObject thing)
    {
        ears.Hear(thing, CharacterEvents.HealthDamage, OnHealthDamage);
        ears.Hear(thing, CharacterEvents.HealthHeal, OnHeal);
        ears.Hear(thing, CharacterEvents.Death, OnDeath);
        ears.Hear(thing, CharacterEvents.Respawn, OnRespawn);
        ears.Hear(thing, CharacterEvents.EnableGameplayInput, OnEnableInput);
        ears.Hear(thing, CharacterEvents.Activate, OnActivate);
        ears.Hear(thing, CharacterEvents.AdrenalinUse, OnAdrenaline);
    }

    /// <summary>
    /// Runs on enabling and when the option changes; without an input it does nothing, and the next
    /// enabling catches up.
    /// </summary>
    private void ApplySensitivity()
    {
        if (input.Exists())
            input.LookSensitivity = gameSettings.DefaultLookSensitivity * gameSettings.Sensitivity;
    }

    private void ShowHealth()
    {
        // A maximum of 0 would make the division meaningless. 30 of 120 gives a share of 0.25.
        if (!isOnAdrenaline && health is { MaxValue: > 0 })
            Show(Math.Clamp(health.Value / health.MaxValue, 0, 1));
    }

    /// <param name="share">Of the health that is left, 0 to 1.</param>
    private void Show(float share)
    {
        var (low, high) = (gameSettings.minGrayScaleHealthPercent, gameSettings.maxGrayScaleHealthPercent);
        // A new hit restarts the wait; otherwise the Resume of an earlier one would end this fade
        // too soon.
        CancelCalls(Resume);
        if (share > high)
        {
            Fade(0, gameSettings.grayScaleEffectChangeTime);
            return;
        }
        // The two effect limits bound the colour that is left, not the grey. With low 0.2 and high
        // 0.6, a share of 0.3 leaves 0.25 of the colour if the limits allow it, so 0.75 is sent.
        Fade(1 - Math.Clamp((share - low) / (high - low), gameSettings.minGrayScaleEffect, gameSettings.maxGrayScaleEffect), gameSettings.grayScaleEffectChangeTime);
        CallLater(Resume, gameSettings.grayScaleEffectTime);
    }

    private void Resume() => Fade(0, gameSettings.grayScaleResumeTime);

    /// <summary>
    /// From 0, the plain picture, up to 1 for grey; below 0 CameraPicture makes the colours
    /// stronger.
    /// </summary>
    private void Fade(float value, float seconds) =>
        Dispatch(NotificationType.ChangeCameraRenderMaterialValue, ChangeCameraRenderMaterialValueParams.Create(GreyScale, value, seconds));

    private void Play(AudioClip? clip)
    {
        if (clip is not null)
            AudioManager.Play(Owner, clip);
    }

    private void Refresh() => Enabled = isActive && isInputEnabled && character.Exists();

    private void OnHealthDamage(float amount, Vector3 position, Vector3 force, SceneObject? attacker) => ShowHealth();

    private void OnHeal(float amount) => ShowHealth();

    private void OnDeath(Vector3 position, Vector3 force, SceneObject? attacker)
    {
        foreach (var sight in Enum.GetNames<WeaponAimType>())
            camera?.SwitchState("Aim" + sight, false);
        Play(GameSoundsData.Instance.LocalPlayerDeath);
        // Must precede ShowHealth, which does nothing under adrenaline.
        isOnAdrenaline = false;
        Enabled = false;
        ShowHealth();
    }

    private void OnRespawn()
    {
        Enabled = true;
        // Passes a full share instead of reading the health, so the result doesn't depend on
        // whether that is refilled yet.
        Show(1);
    }

    private void OnEnableInput(bool isEnabled)
    {
        isInputEnabled = isEnabled;
        Refresh();
    }

    private void OnActivate(bool isOn)
    {
        isActive = isOn;
        Refresh();
    }

    private void OnAdrenaline(bool isOn)
    {
        isOnAdrenaline = isOn;
        // A Resume still waiting from an earlier hit would fade the stronger colours away.
        CancelCalls(Resume);
        Fade(isOn ? -1 : 0, gameSettings.grayScaleEffectChangeTime);
    }
}
