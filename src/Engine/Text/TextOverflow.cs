namespace Sixfold.Engine;

/// <summary>What becomes of a text larger than its rectangle.</summary>
public enum TextOverflow
{
    /// <summary>It runs over.</summary>
    Visible,

    /// <summary>Cut, with three dots at the end.</summary>
    Ellipsis,
}
