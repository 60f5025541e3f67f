using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Shows a texture as it is, such as what a camera sees.</summary>
public sealed class RawImage : Graphic
{
    [Authored] private IPicture? picture;
    [Authored] private Vector4 part = new(0, 0, 1, 1);

    public IPicture? Picture
    {
        get => picture;
        set
        {
            picture = value;
            Redraw();
        }
    }

    /// <summary>Which part is shown, as fractions: x, y of the lower left corner, width, height.</summary>
    public Vector4 Part
    {
        get => part;
        set
        {
            part = value;
            Redraw();
        }
    }

    internal override void Build(MeshBuilder mesh)
    {
        if (picture is not null)
            mesh.AddPicture(picture, Rect.Min, Rect.Max, part, Color);
    }
}
