using Sixfold.Game.Core;

namespace Sixfold.Game.Arsenal;

/// <summary>A charm, crosshair or reticle that can be tried on.</summary>
public sealed class WeaponAccesItem : DIBehaviour;
