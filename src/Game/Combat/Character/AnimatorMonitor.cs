using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>Moves the body that others see as its character moves, and lets body and arms do what items ask for.</summary>
public sealed class AnimatorMonitor : StateBehavior
{
    /// <summary>Seconds in which the player's own arms take the last item out of sight.</summary>
    internal const float SinkTime = 0.12f;

    /// <summary>Speeds reach the body within a tenth of a second: a foot doesn't stop on the spot.</summary>
    private const float Softness = 14;

    /// <summary>Metres a second.</summary>
    private const float TurningPace = 0.6f;

    /// <summary>
    /// A dying character who runs ahead faster than this, in metres a second, falls forward, wherever the shot came from.
    /// </summary>
    private const float ForwardFall = 2;

    /// <summary>Seconds of the clip in which the hand puts one shell in.</summary>
    private const float ShellSeconds = 0.6f;

    /// <summary>Of the body that others see. A costume brings its own.</summary>
    public Animator? body;

    /// <summary>Animator of the first-person arms; null for a bot.</summary>
    public Animator? arms;

    private CharacterLocomotion? character;
    private SeparationBodyAnim? feet;
    private Vector2 pace;
    private int jumps;
    private Item? drawn;

    /// <summary>How bodies hold an item, as their animators know it; null for empty hands.</summary>
    public static int HoldOf(Item? item) => item?.weaponClass switch
    {
        null => 0,
        WeaponClass.Pistol => item.Get<DualWeaponExtension>() is null ? 1 : 6,
        WeaponClass.Heavy => 3,
        WeaponClass.Knife => 4,
        WeaponClass.Grenade => 5,
        _ => 2,
    };

    /// <summary>Draws an item; null empties the hands. The player's own arms sink first, which makes them no slower.</summary>
    public void Draw(Item? item)
    {
        drawn = item;
        SetFloat("Hold", HoldOf(item));
        SetBool("Pump", item?.weaponClass == WeaponClass.Shotgun);
        SetBool("Drum", item?.firstPersonObject?.FindDeep("Cylinder") is not null);
        // What the hands were still to show belonged to the last item.
        foreach (var name in (ReadOnlySpan<string>)["Shells", "Reload", "Use"])
            SetBool(name, false);
        SetTrigger("Draw");
        if (!arms.Exists())
            return;
        arms.SetInt("Hold", 0);
        Scheduler.After(SinkTime, () =>
        {
            if (drawn != item || !arms.Exists())
                return;
            arms.SetInt("Hold", HoldOf(item));
            arms.Advance(SinkTime);
        });
    }

    /// <summary>The moment of the last <see cref="Use"/>.</summary>
    internal double UsedAt { get; private set; } = double.NegativeInfinity;

    /// <summary>Fires, stabs or throws.</summary>
    public void Use()
    {
        UsedAt = Time.Now;
        SetTrigger("Use");
    }

    /// <param name="speed">1 is as the clip was made.</param>
    public void Reload(float speed)
    {
        SetFloat("ReloadSpeed", speed);
        // A shot of the same moment would end it at once.
        SetBool("Use", false);
        // So would the last draw that the body knows of. The arms may have that one still before them.
        if (body.Exists())
            body.SetBool("Draw", false);
        SetTrigger("Reload");
    }

    /// <summary>Another body, such as a costume, goes on with what the one before it did.</summary>
    public void ChangeBody(Animator next)
    {
        if (body.Exists())
            foreach (var parameter in body.Parameters)
                next.SetFloat(parameter.name, body.GetFloat(parameter.name));
        body = next;
    }

    /// <summary>From now on one round after the other goes into the gun, until it is stopped.</summary>
    /// <param name="seconds">For each.</param>
    public void LoadShells(float seconds)
    {
        SetFloat("ShellSpeed", ShellSeconds / seconds);
        SetBool("Shells", true);
    }

    /// <summary>No more rounds go in, and a reload that the hands haven't begun yet never begins.</summary>
    public void StopReload()
    {
        SetBool("Shells", false);
        SetBool("Reload", false);
    }

    public void SetBool(string name, bool value) => SetFloat(name, value ? 1 : 0);

    public void SetTrigger(string name) => SetFloat(name, 1);

    /// <summary>On the body and the arms; what one of them doesn't know is passed over.</summary>
    public void SetFloat(string name, float value)
    {
        if (body.Exists())
            body.SetFloat(name, value);
        if (arms.Exists())
            arms.SetFloat(name, value);
    }

    /// <summary>Whether a character who dies now falls on the back. One who runs towards the attacker falls forward.</summary>
    /// <param name="force">Zero for hits that come over the network, which have none of their own.</param>
    /// <param name="attacker">Null when there was no attacker.</param>
    public bool FallsBack(Vector3 force, SceneObject? attacker)
    {
        var push = force == Vector3.Zero && attacker.Exists() ? Transform.Position - attacker.Transform.Position : force;
        return Vector3.Dot(push, Transform.Forward) < 0 && pace.Y < ForwardFall;
    }

    public override void PoolDispose()
    {
        Rest();
        base.PoolDispose();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        (character, feet) = (Get<CharacterLocomotion>(), Get<SeparationBodyAnim>());
        jumps = 0;
        Hear(Owner, CharacterEvents.Fall, OnFall);
        Hear(Owner, CharacterEvents.Rise, OnRise);
        Hear(Owner, CharacterEvents.ImmediateTransformChange, OnPlaced);
    }

    protected override void PoolUpdate()
    {
        if (!body.Exists() || character is null || character.IsDead)
            return;
        // The body's own turn counts, for its legs.
        var velocity = Vector3.Transform(character.Velocity, Quaternion.Inverse(body.Transform.Rotation));
        pace = Vector2.Lerp(pace, new Vector2(velocity.X, -velocity.Z), 1 - MathF.Exp(-Softness * Time.Delta));
        // Feet that turn on the spot take small steps aside.
        var way = pace + new Vector2((feet?.Turn ?? 0) * TurningPace, 0);
        body.SetFloat("Speed", way.Length());
        body.SetFloat("Right", way.X);
        body.SetFloat("Ahead", pace.Y);
        body.SetBool("InAir", !character.Grounded);
        body.SetBool("Aim", character.IsAiming);
        body.SetFloat("VerAimAngle", character.LookSource?.Pitch ?? 0);
        if (jumps != character.Jumps)
            body.SetTrigger("Jump");
        jumps = character.Jumps;
    }

    private void OnFall(Vector3 force, SceneObject? attacker)
    {
        if (body.Exists() && character is not null)
            Fall.Begin(body, character.StoppingPlace, FallsBack(force, attacker));
    }

    private void OnRise()
    {
        if (body.Exists())
            body.SetBool("Dead", false);
    }

    private void OnPlaced(bool snapAnimator)
    {
        if (snapAnimator)
            pace = Vector2.Zero;
    }

    /// <summary>The next match begins with empty hands and a standing body.</summary>
    private void Rest()
    {
        (pace, drawn) = (Vector2.Zero, null);
        foreach (var name in (ReadOnlySpan<string>)["Hold", "Aim", "Inspect", "Dead", "InAir", "Speed"])
            SetFloat(name, 0);
        if (body.Exists())
            body.Rebind();
        if (arms.Exists())
            arms.Rebind();
    }
}
