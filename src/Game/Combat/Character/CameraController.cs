using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>
/// The level's camera. It looks out of the eyes of the character it is attached to. While that character is dead it stays where it is, and
/// <see cref="LocalPlayerDeathObject"/> moves it.
/// </summary>
public sealed class CameraController : StateBehavior, ILookSource
{
    /// <summary>Upright opening angle in degrees. States of aiming narrow it.</summary>
    public float fieldOfView = 62;

    /// <summary>Above the feet, in metres.</summary>
    public float eyeHeight = 1.62f;

    /// <summary>How far up and down the view turns, in degrees.</summary>
    public float pitchLimit = 85;

    /// <summary>How fast the view narrows and widens: what is left to go after a second is e^-zoomSpeed.</summary>
    public float zoomSpeed = 18;

    /// <summary>How fast the view comes back from a weapon's kick, in the same measure.</summary>
    public float settleSpeed = 7;

    /// <summary>Draws the hands over the world.</summary>
    public Camera? handsCamera;

    [Inject] private readonly GameSettings settings = null!;
    private readonly EventListener ears = new();
    private CharacterLocomotion? character;
    private FirstPersonObjects? hands;
    private Camera? eye;
    private Spring dip = new(2.4f, 0.6f);

    /// <summary>Metres aside and up, and degrees of roll. It never moves the point that is aimed at.</summary>
    private Spring shake = new(5.5f, 0.22f);

    private Vector2 kick, shownKick;
    private float openFieldOfView;
    private float pitch;

    /// <summary>The character whose view it shows; null while there is none.</summary>
    public SceneObject? Character => character.Exists() ? character.Owner : null;

    /// <summary>Degrees above the horizon, without the weapon's kick.</summary>
    public float Pitch
    {
        get => pitch;
        set => pitch = Math.Clamp(value, -pitchLimit, pitchLimit);
    }

    /// <summary>How much nearer things look than without aiming; 1 is as always.</summary>
    public float Zoom => MathF.Tan(float.DegreesToRadians(openFieldOfView / 2)) / MathF.Tan(float.DegreesToRadians(fieldOfView / 2));

    public Vector3 LookPosition => character.Exists() ? character.Position + new Vector3(0, eyeHeight + dip.Value.Y, 0) : Transform.Position;

    /// <summary>Where the middle of the view is, this frame's input and the weapon's kick included.</summary>
    public Vector3 LookForward => Vector3.Transform(-Vector3.UnitZ, LookRotation);

    public Quaternion LookRotation => !character.Exists() ? Transform.Rotation : Quaternion.CreateFromYawPitchRoll(
        float.DegreesToRadians(character.Yaw - shownKick.X),
        float.DegreesToRadians(Math.Clamp(pitch + shownKick.Y, -89, 89)),
        0);

    /// <summary>Looks out of the eyes of this character from now on; null leaves the present one.</summary>
    public void AttachCharacter(SceneObject? thing)
    {
        var next = thing?.Get<CharacterLocomotion>();
        if (next == character)
            return;
        ears.Stop();
        if (character.Exists())
        {
            NamedEvents.Execute(character.Owner, CharacterEvents.AttachCamera, null);
            NamedEvents.Execute(character.Owner, CharacterEvents.AttachLookSource, character.Get<LocalLookSource>());
        }
        character = next;
        hands = next?.Owner.GetInChildren<FirstPersonObjects>(evenInactive: true);
        ResetView();
        if (next is not null)
        {
            Listen(next.Owner);
            NamedEvents.Execute(next.Owner, CharacterEvents.AttachCamera, this);
            NamedEvents.Execute(next.Owner, CharacterEvents.AttachLookSource, this);
        }
        NamedEvents.Execute(Owner, CharacterEvents.CameraAttachCharacter, next?.Owner);
    }

    /// <param name="look">Degrees: x to the right, y up.</param>
    public void Turn(Vector2 look)
    {
        // At twice the zoom the same turn would move the picture twice as fast. The wider view of a sprint leaves the hand its way.
        look /= Math.Max(1, Zoom);
        if (character.Exists())
            character.Yaw -= look.X;
        // Pulling the mouse down first takes back the weapon's kick. Otherwise the view would sink below the target once the kick settles.
        if (look.Y < 0 && kick.Y > 0)
        {
            var held = Math.Min(-look.Y, kick.Y);
            kick.Y -= held;
            look.Y += held;
        }
        Pitch += look.Y;
    }

    /// <summary>Straight ahead, with a calm weapon.</summary>
    public void ResetView()
    {
        (pitch, kick, shownKick) = (0, Vector2.Zero, Vector2.Zero);
        dip.Stop();
        shake.Stop();
    }

    /// <summary>Shakes the view without turning it off its aim.</summary>
    /// <param name="strength">1 is an explosion at the character's feet; 0 and less do nothing.</param>
    public void Shake(float strength)
    {
        if (strength > 0 && !settings.IsStaticWeaponEnabled)
            shake.Push(new Vector3(URandom.visual.Range(-0.7f, 0.7f), 1.6f, URandom.visual.Range(0, 1f) < 0.5f ? -90 : 90) * strength * strength);
    }

    public Vector3 LookDirection(Vector3 from)
    {
        var (eyes, ahead) = (LookPosition, LookForward);
        if (Vector3.DistanceSquared(from, eyes) < 1e-4f)
            return ahead;
        var aim = Bullet.TryHit(eyes, ahead, Character, out var hit, 100) ? hit.Point : eyes + ahead * 100;
        // A thing between the eye and the muzzle would turn the shot backwards. Then it goes straight ahead.
        return Vector3.Dot(aim - from, ahead) > 0.5f ? Vector3.Normalize(aim - from) : ahead;
    }

    internal void SwitchState(string name, bool isOn)
    {
        SetState(Owner, name, isOn);
        if (hands.Exists())
            SetState(hands.Owner, name, isOn);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        eye = Get<Camera>();
        openFieldOfView = fieldOfView;
        var overlay = World.Content.LayerMask("Overlay");
        if (eye is not null)
            eye.layerMask &= ~overlay;
        if (handsCamera is not null)
            handsCamera.layerMask = overlay;
    }

    protected override void OnDestroy()
    {
        if (character.Exists())
            AttachCharacter(null);
        base.OnDestroy();
    }

    protected override void PoolLateUpdate()
    {
        var seconds = Time.Delta;
        if (eye is not null)
        {
            eye.fieldOfView = float.Lerp(eye.fieldOfView, fieldOfView, 1 - MathF.Exp(-zoomSpeed * seconds));
            if (handsCamera is not null)
                handsCamera.fieldOfView = eye.fieldOfView;
        }
        if (!character.Exists() || character.IsDead)
            return;
        dip.Step(seconds);
        shake.Step(seconds);
        kick *= MathF.Exp(-settleSpeed * seconds);
        shownKick = Vector2.Lerp(shownKick, kick, 1 - MathF.Exp(-45 * seconds));
        var (place, look) = (LookPosition, LookRotation);
        var jolt = new Vector3(shake.Value.X, shake.Value.Y, 0);
        Transform.SetPlace(place + Vector3.Transform(jolt, look), look * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(shake.Value.Z)));
        if (hands.Exists())
            hands.Follow(Transform.Position, Transform.Rotation, pitch, seconds);
    }

    private void Listen(SceneObject thing)
    {
        ears.Hear(thing, CharacterEvents.Land, OnLand);
        ears.Hear(thing, CharacterEvents.Respawn, ResetView);
        ears.Hear(thing, CharacterEvents.Damage, OnDamage);
        ears.Hear(thing, CharacterEvents.AddSecondaryCameraForce, OnKick);
    }

    private void OnLand(float height) => dip.Push(new Vector3(0, -Math.Min(0.35f + height * 0.45f, 2), 0));

    /// <summary>Jerks the view away from the side that the hit came from.</summary>
    private void OnDamage(float amount, Vector3 position, Vector3 force, SceneObject? attacker)
    {
        if (settings.IsStaticWeaponEnabled || !attacker.Exists() || !character.Exists())
            return;
        var from = attacker.Transform.Position - character.Position;
        var aside = Vector3.Dot(from, Transform.Right) / Math.Max(1, from.Length());
        shake.Push(new Vector3(-0.25f * aside, -0.2f, 40 * aside) * Math.Clamp(amount / 30, 0.5f, 1.5f));
    }

    private void OnKick(Vector2 degrees, float accumulation)
    {
        if (settings.IsStaticWeaponEnabled)
            return;
        var stays = degrees * Math.Clamp(accumulation, 0, 1);
        if (character.Exists())
            character.Yaw -= stays.X;
        Pitch += stays.Y;
        kick += degrees - stays;
    }
}
