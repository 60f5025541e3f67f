using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Fires as long as it is held.</summary>
public sealed class FireButton : CharacterMonitor
{
    public void OnPointerDown() { }

    public void OnPointerUp() { }

    /// <summary>Whether a screen point lies on the button.</summary>
    public bool IsOverlapVector2(Vector2 point) => false;

    protected override void OnAttachCharacter(SceneObject? character) { }
}
