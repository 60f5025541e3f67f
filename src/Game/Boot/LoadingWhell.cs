using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Boot;

/// <summary>Spins for as long as something loads.</summary>
public sealed class LoadingWhell : Component
{
    /// <summary>Seconds for a full turn.</summary>
    public float _rotationTime = 1;

    public Transform? _wheel;

    protected override void OnFirstFrame() => _wheel?.TweenTurn(Vector3.UnitZ, -360, _rotationTime).Loops(-1, LoopKind.Add);
}
