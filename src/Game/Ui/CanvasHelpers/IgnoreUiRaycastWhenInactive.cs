using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>Catches no pointers while its object is inactive. Only for whoever builds on the game.</summary>
public sealed class IgnoreUiRaycastWhenInactive : Component, IPointerFilter
{
    public bool IsRaycastLocationValid(Vector2 screenPoint, Camera? camera) => Owner.IsActiveInHierarchy;
}
