namespace Sixfold.Engine;

public enum FitMode
{
    /// <summary>The size stays as it is set.</summary>
    None,

    Min,

    Preferred,
}
