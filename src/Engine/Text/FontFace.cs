namespace Sixfold.Engine;

internal sealed class FontFace;
