using System.Numerics;

namespace Sixfold.Engine;

internal sealed class TextLayout
{
    public float Size { get; private set; }

    public Vector2 Extent { get; private set; }

    public int LineCount { get; private set; }

    public string Characters { get; private set; } = "";
}
