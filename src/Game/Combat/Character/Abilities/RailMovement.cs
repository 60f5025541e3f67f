using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Walks the character through given places, whatever the player does: from one wave's ground to the next.</summary>
public sealed class RailMovement : Ability
{
    /// <summary>Metres before the end at which it is as good as reached.</summary>
    private const float NearEnd = 2;

    /// <summary>The share of the way that the view still has to turn after a second.</summary>
    private const float ViewLeft = 1.5e-6f;

    private IReadOnlyList<AbilityStartLocation> m_StartLocations = [];
    private int _indexCurrentLocation;
    private float m_MovementMultiplier = 1;

    /// <summary>From the character to the present place, as seen by the character.</summary>
    private Vector3 m_TargetDirection;

    private Action? OnPreCompleteCallBack, OnCompleteCallBack;

    private AbilityStartLocation Current => m_StartLocations[_indexCurrentLocation];

    /// <summary>Begins the walk.</summary>
    /// <param name="path">Through these places, one after the other.</param>
    /// <param name="onPreComplete">Once, when the last place is near.</param>
    /// <param name="onComplete">At the last place. Not when the walk is broken off.</param>
    /// <returns>False when there is nowhere to walk: no places, or the character stands at one of them. Nothing is called then.</returns>
    public bool StartMoving(IReadOnlyList<AbilityStartLocation> path, Action? onPreComplete, Action? onComplete)
    {
        foreach (var place in path)
            if (place.IsPositionValid(Locomotion.Position, Locomotion.Grounded) && place.IsRotationValid(Locomotion.Rotation))
                return false;
        if (path.Count == 0)
            return false;
        (m_StartLocations, _indexCurrentLocation) = (path, 0);
        (OnPreCompleteCallBack, OnCompleteCallBack) = (onPreComplete, onComplete);
        m_MovementMultiplier = Locomotion.GetAbility<SpeedChange>() is { IsActive: true } sprint ? sprint.SpeedMultiplier : 1;
        return Start();
    }

    public override bool CanStartAbility() => m_StartLocations.Count > 0;

    public override bool ShouldBlockAbilityStart(Ability starting) => starting is ItemAbility;

    protected internal override void AbilityStarted()
    {
        if (Owner.Get<PlayerInput>() is { } input)
            input.AllowLookVector = false;
        foreach (var other in Locomotion.Abilities)
            if (other is ItemAbility { IsActive: true })
                other.Stop(force: true);
        Locomotion.ForceIndependentLook = true;
    }

    protected internal override void Update()
    {
        m_TargetDirection = Vector3.Transform(Current.position - Locomotion.Position, Quaternion.Inverse(Locomotion.Rotation));
        TurnView();
        if (Current.IsPositionValid(Locomotion.Position, Locomotion.Grounded))
        {
            if (++_indexCurrentLocation < m_StartLocations.Count)
                return;
            var complete = OnCompleteCallBack;
            Stop(force: true);
            complete?.Invoke();
            return;
        }
        Locomotion.InputVector = GetInputVector(m_TargetDirection);
        if (Locomotion.GetAbility<SpeedChange>() is { } sprint && sprint.IsActive != Current.SpeedUp)
        {
            if (Current.SpeedUp)
                sprint.Start();
            else
                sprint.Stop();
        }
        if (_indexCurrentLocation == m_StartLocations.Count - 1 && m_TargetDirection.Length() < NearEnd)
        {
            var near = OnPreCompleteCallBack;
            OnPreCompleteCallBack = null;
            near?.Invoke();
        }
    }

    /// <summary>Nobody overshoots the place he walks to.</summary>
    protected internal override void ApplyPosition()
    {
        if (_indexCurrentLocation >= m_StartLocations.Count)
            return;
        var turn = Locomotion.Rotation;
        var rest = Vector3.Transform(Current.position - Locomotion.Position, Quaternion.Inverse(turn));
        var move = Vector3.Transform(Locomotion.MoveDirection, Quaternion.Inverse(turn));
        if (MathF.Abs(move.X) > MathF.Abs(rest.X))
            move.X = rest.X;
        if (MathF.Abs(move.Z) > MathF.Abs(rest.Z))
            move.Z = rest.Z;
        Locomotion.MoveDirection = Vector3.Transform(move, turn);
    }

    protected internal override void AbilityStopped(bool force)
    {
        if (Owner.Get<PlayerInput>() is { } input)
            input.AllowLookVector = true;
        Locomotion.InputVector = Vector2.Zero;
        Locomotion.ForceIndependentLook = false;
        Locomotion.Camera?.ResetView();
        (m_StartLocations, OnPreCompleteCallBack, OnCompleteCallBack) = ([], null, null);
    }

    private Vector2 GetInputVector(Vector3 direction)
    {
        var ahead = new Vector2(direction.X, -direction.Z);
        return ahead.LengthSquared() < 1e-6f ? Vector2.Zero : Vector2.Normalize(ahead) * m_MovementMultiplier;
    }

    /// <summary>Eases the eyes to where one is to look at the present place.</summary>
    private void TurnView()
    {
        var share = 1 - MathF.Pow(ViewLeft, Time.Delta);
        var ahead = Vector3.Transform(-Vector3.UnitZ, Current.rotation);
        var yaw = float.RadiansToDegrees(MathF.Atan2(-ahead.X, -ahead.Z));
        Locomotion.Yaw += MathF.IEEERemainder(yaw - Locomotion.Yaw, 360) * share;
        if (Locomotion.Camera is { } view)
            view.Pitch *= 1 - share;
    }
}
