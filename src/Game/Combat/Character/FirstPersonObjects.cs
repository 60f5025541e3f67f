using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>
/// The player's own arms and what they hold, seen by nobody else. They follow the camera like hands with weight: they trail behind a turn,
/// swing with the steps, sink at a landing and lean aside in a sprint.
/// </summary>
public sealed class FirstPersonObjects : StateBehavior
{
    /// <summary>Degrees that the aiming hands turn at most to keep the sight true. A gun that is farther off is still on its way up.</summary>
    private const float SteadyTurn = 2;

    /// <summary>Moves the arms.</summary>
    public Animator? arms;

    /// <summary>Where the hands are in a sprint, from the eye: metres, and degrees about x, y, z.</summary>
    public Vector3 sprintPosition = new(0.09f, -0.035f, 0.02f);

    /// <inheritdoc cref="sprintPosition"/>
    public Vector3 sprintRotation = new(-9, 24, 16);

    /// <summary>Metres that the hands swing to the side and up at a run.</summary>
    public Vector2 stepSwing = new(0.011f, 0.009f);

    /// <summary>Degrees that the hands roll into each step of a walk; over the sights they don't.</summary>
    public float stepRoll = 1.8f;

    /// <summary>Degrees that the hands stay behind at a turn of 100 degrees a second.</summary>
    public float sway = 1.1f;

    /// <summary>What is left of step and sway while looking over the sights.</summary>
    public float aimedShare = 0.12f;

    [Inject] private readonly GameSettings settings = null!;

    private CharacterLocomotion? character;
    private Inventory? inventory;
    private Spring turn = new(3.2f, 0.55f);
    private Spring weight = new(2.6f, 0.5f);
    private Spring kick = new(4.5f, 0.6f);
    private Spring kickTurn = new(4.5f, 0.55f);
    private float pace, sprint, aim, lastYaw, lastPitch;

    /// <summary>Puts the arms before the eye. Called once the camera stands where this frame is seen from.</summary>
    internal void Follow(Vector3 eye, Quaternion look, float pitch, float seconds)
    {
        if (character is null)
            return;
        aim = Ease(aim, character.IsAiming ? 1 : 0, 16, seconds);
        var isStill = settings.IsStaticWeaponEnabled;
        if (seconds <= 0 && !isStill)
            return;
        var (position, angles) = isStill ? default : Move(character, pitch, seconds);
        var turn = Angles.ToRotation(angles);
        if (aim > 0.01f && inventory?.Held is { } item && item.firstPersonObject?.Get<FirstPersonShootableWeaponProperties>() is { SightLocation: not null } gun)
        {
            position.Y += SightLift(item, gun) * aim;
            turn = TurnToMark(item, gun, position, turn) * turn;
        }
        // Last, as a shot does throw the sight off.
        Transform.SetPlace(eye + Vector3.Transform(position + kick.Value, look), look * Angles.ToRotation(kickTurn.Value) * turn);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        character = Owner.GetInParents<CharacterLocomotion>();
        inventory = character?.Get<Inventory>();
        if (character is null)
            return;
        Hear(character.Owner, CharacterEvents.AttachCamera, OnAttachCamera);
        Hear(character.Owner, CharacterEvents.Death, OnDeath);
        Hear(character.Owner, CharacterEvents.Respawn, OnRespawn);
        Hear(character.Owner, CharacterEvents.Land, OnLand);
        Hear(character.Owner, CharacterEvents.AddSecondaryForce, OnKick);
    }

    public override void PoolDispose()
    {
        Owner.SetActive(false);
        base.PoolDispose();
    }

    private (Vector3 Position, Vector3 Angles) Move(CharacterLocomotion character, float pitch, float seconds)
    {
        var isAiming = character.IsAiming;
        // The hands lean into the run slowly, but come back at once when they are needed.
        var isRunning = character.IsSprinting && !isAiming && !character.IsActive<Use>() && !character.IsActive<Reload>();
        sprint = Ease(sprint, isRunning ? 1 : 0, isRunning ? 9 : 20, seconds);
        var loose = float.Lerp(1, aimedShare, aim);

        var velocity = character.Velocity;
        var speed = character.Grounded ? new Vector2(velocity.X, velocity.Z).Length() : 0;
        pace = Ease(pace, Math.Min(speed / character.walkSpeed, 1.6f), 8, seconds);
        var way = character.Get<CharacterFootEffects>()?.Way ?? 0;
        var (side, up) = (MathF.Sin(way * MathF.PI), MathF.Cos(way * MathF.PI * 2));
        var step = new Vector3(side * stepSwing.X, up * stepSwing.Y, 0) * pace * loose;

        var turned = MathF.IEEERemainder(character.Yaw - lastYaw, 360) / seconds;
        var lifted = (pitch - lastPitch) / seconds;
        (lastYaw, lastPitch) = (character.Yaw, pitch);
        var behind = Vector3.Clamp(new Vector3(-lifted, -turned, turned * 0.6f) * sway / 100, new Vector3(-5), new Vector3(5)) * loose;
        turn.Step(seconds, behind);

        // In a fall the hands float up a little.
        var fall = character.Grounded ? 0 : Math.Clamp(-velocity.Y * 0.006f, -0.03f, 0.05f);
        weight.Step(seconds, new Vector3(0, fall, 0));
        // Here and not in the push: the aim may rise while the hands still sink.
        var sunk = weight.Value * loose;
        kick.Step(seconds);
        kickTurn.Step(seconds);

        var lateral = Vector3.Dot(velocity, Vector3.Transform(Vector3.UnitX, character.Rotation));
        var lean = new Vector3(0, 0, -lateral * 0.5f * loose);
        var roll = new Vector3(0, 0, -side * stepRoll * pace) * (1 - aim) * (1 - sprint);
        var runSwing = new Vector3(up * 1.2f, side * 3.5f, side * 2) * sprint;
        return (
            step + step * (sprint * 1.6f) + sprintPosition * sprint + sunk,
            turn.Value + lean + roll + sprintRotation * sprint + runSwing + new Vector3(sunk.Y * 60, 0, 0));
    }

    /// <summary>Metres that the aiming hands have to rise for the eye to look over the sight of what they hold.</summary>
    private static float SightLift(Item item, FirstPersonShootableWeaponProperties gun)
    {
        // How far below the eye the clips hold the grip.
        var below = item.weaponClass switch { WeaponClass.Pistol => 0.095f, WeaponClass.Heavy => 0.207f, _ => 0.148f };
        return below - gun.Transform.ToLocal(gun.SightLocation!.Transform.Position).Y;
    }

    /// <summary>Bullets go to the middle of the view. However the hands breathe, walk and trail behind, they turn so that the sight's mark stays there.</summary>
    private Quaternion TurnToMark(Item item, FirstPersonShootableWeaponProperties gun, Vector3 position, Quaternion turn)
    {
        // Nobody looks over the sights of a pair.
        if (gun.ReticleLocation1 is not { } mark || item.Get<DualWeaponExtension>() is not null)
            return Quaternion.Identity;
        var seen = position + Vector3.Transform(Transform.ToLocal(mark.Transform.Position), turn);
        var off = new Vector3(float.RadiansToDegrees(MathF.Atan2(seen.Y, -seen.Z)), -float.RadiansToDegrees(MathF.Atan2(seen.X, -seen.Z)), 0);
        return Angles.ToRotation(-Vector3.Clamp(off, new Vector3(-SteadyTurn), new Vector3(SteadyTurn)) * aim);
    }

    private static float Ease(float from, float to, float speed, float seconds) => float.Lerp(from, to, 1 - MathF.Exp(-speed * seconds));

    private void OnAttachCamera(CameraController? camera) => Show(camera is not null);

    private void OnDeath(Vector3 position, Vector3 force, SceneObject? attacker) => Show(false);

    private void OnRespawn() => Show(character is { FirstPersonPerspective: true });

    private void OnLand(float height) => weight.Push(new Vector3(0, -Math.Min(0.25f + height * 0.55f, 1.6f), 0));

    private void OnKick(Vector3 position, Vector3 angles)
    {
        if (settings.IsStaticWeaponEnabled)
            return;
        kick.Push(position);
        kickTurn.Push(angles);
    }

    private void Show(bool isShown)
    {
        Owner.SetActive(isShown);
        if (!isShown || character is null)
            return;
        turn.Stop();
        weight.Stop();
        kick.Stop();
        kickTurn.Stop();
        (sprint, aim, pace, lastYaw, lastPitch) = (0, 0, 0, character.Yaw, character.LookSource?.Pitch ?? 0);
    }
}
