namespace Sixfold.Game.Combat;

/// <summary>How a button works an ability.</summary>
public enum AbilityInput
{
    /// <summary>A press starts it; it ends by itself.</summary>
    Press,

    /// <summary>It is active as long as the button is held.</summary>
    Hold,
}
