namespace Sixfold.Engine;

/// <summary>
/// A typeface from content, such as "Fonts/Play-Bold". Characters it lacks come from the other fonts that lie in "Fonts", and a
/// name ending in "-Regular" or "-Bold" finds its twin for the bold parts of a text.
/// </summary>
[ReadBy(typeof(FontReader))]
public sealed class Font : Asset
{
    internal Font(FontFace face) => Face = face;

    internal FontFace Face { get; }

    protected internal override void Release() => Face.Dispose();
}
