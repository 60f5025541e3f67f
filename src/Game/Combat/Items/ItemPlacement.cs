using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Marks the object below which a character's items hang.</summary>
public sealed class ItemPlacement : Component;
