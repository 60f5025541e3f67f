using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>The player's own arms and what lies in them, seen by nobody else. They follow the camera that looks out of his eyes.</summary>
public sealed class FirstPersonObjects : StateBehavior
{
    /// <summary>Moves the arms.</summary>
    public Animator? arms;
}
