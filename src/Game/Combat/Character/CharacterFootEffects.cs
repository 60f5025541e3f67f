using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Match;

namespace Sixfold.Game.Combat;

/// <summary>Plays a character's steps, by the ground below, and counts the local player's own for the title at the end.</summary>
public sealed class CharacterFootEffects : DIPhotonPoolableBehaviour
{
    /// <summary>
    /// Metres a second at which steps are loudest. Slower ones are softer, so somebody who creeps up while aiming is hard to hear.
    /// </summary>
    private const float LoudSpeed = 4.5f;

    /// <summary>Upward speed in metres a second that counts as a jump; stairs are climbed more slowly.</summary>
    private const float LeapSpeed = 2;

    /// <summary>Seconds in the air after which both feet are heard at the landing.</summary>
    private const float Leap = 0.3f;

    /// <summary>Loudness of a foot that pushes off for a jump.</summary>
    private const float PushOff = 0.6f;

    /// <summary>Metres on the ground for one step.</summary>
    public float stepLength = 1.75f;

    /// <summary>How loud players hear their own steps and those of their team: softer, or they would miss the ones that bring danger.</summary>
    public float ownVolume = 0.28f, teamVolume = 0.5f;

    /// <summary>Where the steps are heard from, and how far.</summary>
    public SceneObject? feet;

    private CharacterLocomotion? character;
    private UserInfoTraker? info;
    private float airTime;

    /// <summary>In steps, from 0 to 2. A foot comes down at each half.</summary>
    public float Way { get; private set; }

    private float Strength =>
        character is { FirstPersonPerspective: true } ? ownVolume
        : info is not null && info.IsTeamate(Network.Client.LocalPlayer.Team ?? UserInfoTraker.NoTeam) ? teamVolume
        : 1;

    public override void PoolDispose()
    {
        (Way, airTime) = (0, 0);
        base.PoolDispose();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        (character, info) = (Get<CharacterLocomotion>(), Get<UserInfoTraker>());
    }

    protected override void PoolUpdate()
    {
        if (character is null or { IsDead: true })
            return;
        if (!character.Grounded)
        {
            if (airTime == 0 && character.Velocity.Y > LeapSpeed)
                Sound(PushOff);
            airTime += Time.Delta;
            return;
        }
        if (airTime >= Leap)
            Step(1);
        airTime = 0;
        var velocity = character.Velocity;
        var speed = new Vector2(velocity.X, velocity.Z).Length();
        var before = Way;
        Way = (Way + speed * Time.Delta / stepLength) % 2;
        if (MathF.Floor(before + 0.5f) % 2 != MathF.Floor(Way + 0.5f) % 2)
            Step(Math.Min(speed / LoudSpeed, 1));
    }

    private void Step(float volume)
    {
        if (View is { IsOwnedByLocalPlayer: true })
            BattleStatsWatcher.RecieveAction(BattleTitleAction.Footstep);
        Sound(volume);
    }

    private void Sound(float volume)
    {
        if (feet is not null && Physics.RayCast(Transform.Position + new Vector3(0, 0.4f, 0), -Vector3.UnitY, out var ground, 1, World.Content.LayerMask("Default", "Map", "Props")))
            SurfaceEffects.Step(SurfaceIdentifier.Of(ground.Object), feet, volume * Strength);
    }
}
