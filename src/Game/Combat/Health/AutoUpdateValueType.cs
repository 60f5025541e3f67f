namespace Sixfold.Game.Combat;

/// <summary>Which way an <see cref="Attribute"/> moves by itself.</summary>
public enum AutoUpdateValueType
{
    None = 0,
    Decrease = 1,
    Increase = 2,
}
