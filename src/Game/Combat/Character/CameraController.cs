using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>
/// The level's camera. It looks out of the eyes of the character it is attached to; while he is dead it stays where it is, for whoever
/// shows his death to move.
/// </summary>
public sealed class CameraController : StateBehavior, ILookSource
{
    /// <summary>Upright opening angle in degrees. States of aiming narrow it.</summary>
    public float fieldOfView = 64;

    /// <summary>Above the feet, in metres.</summary>
    public float eyeHeight = 1.62f;

    /// <summary>How far up and down the view turns, in degrees.</summary>
    public float pitchLimit = 85;

    /// <summary>How fast the view narrows and widens: the share of the way in a second is 1 - e^-zoomSpeed.</summary>
    public float zoomSpeed = 18;

    private readonly RayHit[] hits = new RayHit[8];
    private CharacterLocomotion? character;
    private Camera? eye;
    private float openFieldOfView;
    private float pitch;

    /// <summary>Null while the camera belongs to nobody.</summary>
    public SceneObject? Character => character.Exists() ? character.Owner : null;

    /// <summary>Degrees above the horizon.</summary>
    public float Pitch
    {
        get => pitch;
        set => pitch = Math.Clamp(value, -pitchLimit, pitchLimit);
    }

    /// <summary>How much nearer things look than without aiming; 1 is as always.</summary>
    public float Zoom => MathF.Tan(float.DegreesToRadians(openFieldOfView / 2)) / MathF.Tan(float.DegreesToRadians(fieldOfView / 2));

    public Vector3 LookPosition => (character.Exists() ? character.Position : Transform.Position - new Vector3(0, eyeHeight, 0)) + new Vector3(0, eyeHeight, 0);

    /// <summary>Where the middle of the view is.</summary>
    public Vector3 LookForward => Vector3.Transform(-Vector3.UnitZ, LookRotation);

    /// <summary>Where the view is turned to, this frame's input included.</summary>
    public Quaternion LookRotation => Quaternion.CreateFromYawPitchRoll(float.DegreesToRadians(character.Exists() ? character.Yaw : 0), float.DegreesToRadians(pitch), 0);

    /// <summary>Looks out of the eyes of this character from now on; null leaves the present one.</summary>
    public void AttachCharacter(SceneObject? thing)
    {
        var next = thing?.Get<CharacterLocomotion>();
        if (next == character)
            return;
        if (character.Exists())
        {
            NamedEvents.Execute<CameraController?>(character.Owner, CharacterEvents.AttachCamera, null);
            NamedEvents.Execute<ILookSource?>(character.Owner, CharacterEvents.AttachLookSource, character.Get<LocalLookSource>());
        }
        character = next;
        pitch = 0;
        if (next is not null)
        {
            NamedEvents.Execute<CameraController?>(next.Owner, CharacterEvents.AttachCamera, this);
            NamedEvents.Execute<ILookSource?>(next.Owner, CharacterEvents.AttachLookSource, this);
        }
        NamedEvents.Execute(Owner, CharacterEvents.CameraAttachCharacter, next?.Owner);
    }

    /// <param name="look">Degrees: x to the right, y up.</param>
    public void Turn(Vector2 look)
    {
        // What is twice as near would run away twice as fast.
        look /= Zoom;
        if (character.Exists())
            character.Yaw -= look.X;
        Pitch += look.Y;
    }

    /// <summary>Back to the open view, straight ahead.</summary>
    public void ResetView() => pitch = 0;

    public Vector3 LookDirection(Vector3 from)
    {
        var (eyes, ahead) = (LookPosition, LookForward);
        if (Vector3.DistanceSquared(from, eyes) < 1e-4f)
            return ahead;
        var aim = eyes + ahead * 100;
        var count = Physics.RayCastAll(eyes, ahead, hits, 100);
        for (var i = 0; i < count; i++)
        {
            if (character.Exists() && hits[i].Object.Transform.IsBelow(character.Transform))
                continue;
            aim = hits[i].Point;
            break;
        }
        // What is nearer than the muzzle would turn the shot back.
        return Vector3.Dot(aim - from, ahead) > 0.5f ? Vector3.Normalize(aim - from) : ahead;
    }

    internal void SwitchState(string name, bool isOn) => SetState(Owner, name, isOn);

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        eye = Get<Camera>();
        openFieldOfView = fieldOfView;
    }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        if (eye is not null)
            eye.fieldOfView = float.Lerp(eye.fieldOfView, fieldOfView, 1 - MathF.Exp(-zoomSpeed * Time.Delta));
        if (character is { IsDead: false } && character.Exists())
            Transform.SetPlace(LookPosition, LookRotation);
    }
}
