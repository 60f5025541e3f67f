namespace Sixfold.Engine;

public enum ImageKind
{
    /// <summary>Stretched over the rectangle.</summary>
    Simple,

    /// <summary>Corners keep their size, edges and middle stretch.</summary>
    Sliced,

    /// <summary>Repeated in its own size.</summary>
    Tiled,

    /// <summary>Cut by a share: bars and dials.</summary>
    Filled,
}
