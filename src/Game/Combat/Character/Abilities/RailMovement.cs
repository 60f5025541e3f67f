using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Match;

namespace Sixfold.Game.Combat;

/// <summary>
/// Walks the character along given places, whatever the player does meanwhile. On the way the gun is reloaded, and the view turns to where
/// the way leads.
/// </summary>
public sealed class RailMovement : Ability
{
    /// <summary>Metres before the last place at which the way counts as good as done.</summary>
    private const float NearEnd = 2;

    /// <summary>Metres. The view goes to where the way leads this far on, or every short bend would jerk the head.</summary>
    private const float Foresight = 6;

    private IReadOnlyList<AbilityStartLocation> m_StartLocations = [];
    private int _indexCurrentLocation;
    private float m_MovementMultiplier = 1;

    /// <summary>Yaw and pitch of the view.</summary>
    private Spring view = new(frequency: 0.8f, damping: 1);

    private Action? OnPreCompleteCallBack, OnCompleteCallBack;

    private AbilityStartLocation Target => m_StartLocations[_indexCurrentLocation];

    private bool IsOnLastLeg => _indexCurrentLocation == m_StartLocations.Count - 1;

    private static bool IsPaused => GameModeManager.CurrentGameMode is { CurrentGameState: GameState.Paused };

    /// <param name="path">The places in their order.</param>
    /// <param name="onPreComplete">Called once, shortly before the last place.</param>
    /// <param name="onComplete">Called at the last place.</param>
    /// <returns>False, without any call, when there is no way or the character is at its end already.</returns>
    public bool StartMoving(IReadOnlyList<AbilityStartLocation>? path, Action? onPreComplete, Action? onComplete)
    {
        if (path is not { Count: > 0 })
            return false;
        foreach (var place in path)
            if (place.IsPositionValid(Locomotion.Position, Locomotion.Grounded) && place.IsRotationValid(Locomotion.Rotation))
                return false;
        (OnPreCompleteCallBack, OnCompleteCallBack) = (onPreComplete, onComplete);
        (m_StartLocations, _indexCurrentLocation) = (path, 0);
        m_MovementMultiplier = Locomotion.GetAbility<SpeedChange>()?.SpeedMultiplier ?? 1;
        return Start();
    }

    public override bool CanStartAbility() => m_StartLocations.Count > 0;

    public override bool ShouldBlockAbilityStart(Ability starting) => starting is ItemAbility and not Reload;

    protected internal override void AbilityStarted()
    {
        if (Owner.Get<PlayerInput>() is { } input)
            input.AllowLookVector = false;
        foreach (var ability in Locomotion.Abilities)
            if (ability is ItemAbility and not Reload)
                ability.Stop(force: true);
        // Put a grenade away: it can't be thrown on the way, and the character would arrive without a weapon.
        if (Owner.Get<Inventory>() is { Held.weaponClass: WeaponClass.Grenade, Chosen: { } weapon } inventory)
            inventory.Equip(weapon);
        // Reload on the way, since the next wave comes at once at its end.
        Locomotion.GetAbility<Reload>()?.Start();
        Locomotion.ForceIndependentLook = true;
        view.Stop();
    }

    protected internal override void Update()
    {
        if (IsPaused)
        {
            Locomotion.InputVector = Vector2.Zero;
            return;
        }
        Turn();
        if (IsOnLastLeg && Target.IsPositionValid(Locomotion.Position, Locomotion.Grounded))
        {
            var onComplete = OnCompleteCallBack;
            Stop();
            onComplete?.Invoke();
            return;
        }
        Locomotion.InputVector = GetInputVector(Vector3.Transform(Target.position - Locomotion.Position, Quaternion.Inverse(Locomotion.Rotation)));
        if (Locomotion.GetAbility<SpeedChange>() is { } sprint && sprint.IsActive != Target.SpeedUp)
            _ = Target.SpeedUp ? sprint.Start() : sprint.Stop();
        if (IsOnLastLeg && Vector3.Distance(Target.position, Locomotion.Position) < NearEnd && OnPreCompleteCallBack is { } onPreComplete)
        {
            OnPreCompleteCallBack = null;
            onPreComplete();
        }
    }

    /// <summary>Leads each step straight to the next place and not past it. A long frame has several, which may even reach more than one place.</summary>
    protected internal override void ApplyPosition()
    {
        var feet = Owner.Get<CharacterMover>()?.Position ?? Locomotion.Position;
        if (!IsOnLastLeg && Target.IsPositionValid(feet, Locomotion.Grounded))
            _indexCurrentLocation++;
        var way = (Target.position - feet) with { Y = 0 };
        Locomotion.MoveDirection = way * Math.Min(1, Locomotion.MoveDirection.Length() / Math.Max(way.Length(), 1e-4f));
    }

    protected internal override void AbilityStopped(bool force)
    {
        if (Owner.Get<PlayerInput>() is { } input)
            input.AllowLookVector = true;
        Locomotion.ForceIndependentLook = false;
        Locomotion.InputVector = Vector2.Zero;
        Locomotion.GetAbility<SpeedChange>()?.Stop();
        Locomotion.Camera?.ResetView();
        (OnPreCompleteCallBack, OnCompleteCallBack) = (null, null);
    }

    protected internal override void Reset() => m_StartLocations = [];

    private Vector2 GetInputVector(Vector3 direction)
    {
        var way = new Vector2(direction.X, -direction.Z);
        return way == Vector2.Zero ? way : Vector2.Normalize(way) * m_MovementMultiplier;
    }

    private void Turn()
    {
        var ahead = GetTargetDirection();
        var (yaw, pitch) = (Locomotion.Yaw, Locomotion.Camera?.Pitch ?? 0);
        var missing = MathF.IEEERemainder(float.RadiansToDegrees(MathF.Atan2(-ahead.X, -ahead.Z)) - yaw, 360);
        view.Value = new Vector3(yaw, pitch, 0);
        view.Step(Time.Delta, new Vector3(yaw + missing, 0, 0));
        Locomotion.Yaw = view.Value.X;
        Locomotion.Camera?.Pitch = view.Value.Y;
    }

    /// <summary>Where the way leads; near its end, where the last place looks.</summary>
    private Vector3 GetTargetDirection()
    {
        var (at, left) = (Locomotion.Position, Foresight);
        for (var i = _indexCurrentLocation; i < m_StartLocations.Count; i++)
        {
            var leg = (m_StartLocations[i].position - at) with { Y = 0 };
            var length = leg.Length();
            if (length > left)
                return at + leg / length * left - Locomotion.Position;
            (at, left) = (m_StartLocations[i].position, left - length);
        }
        return Vector3.Transform(-Vector3.UnitZ, m_StartLocations[^1].rotation);
    }
}
