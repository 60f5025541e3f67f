namespace Sixfold.Engine;

/// <summary>
/// Something flat that draws itself over the picture: a canvas. The drawing module calls it with the right target bound and
/// plain drawing state (no depth test, premultiplied blending off), and restores its own state after it.
/// </summary>
public interface IOverlay
{
    /// <summary>Draws after this camera, into what it draws into; null draws over everything on the screen.</summary>
    Camera? SeenBy { get; }

    /// <summary>Among overlays of the same camera, lower first.</summary>
    int Order { get; }

    /// <summary>Nothing of what was drawn on the screen before it will be seen.</summary>
    bool CoversScreen { get; }

    /// <summary>Width and height are the target's pixels.</summary>
    void Draw(int width, int height);
}
