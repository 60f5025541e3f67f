namespace Sixfold.Game.Combat;

/// <summary>What is asked of a button.</summary>
public enum ButtonAction
{
    Held = 0,

    /// <summary>It went down in this frame.</summary>
    Pressed = 1,

    /// <summary>It came up in this frame.</summary>
    Released = 2,
}
