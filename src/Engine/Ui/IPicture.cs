namespace Sixfold.Engine;

/// <summary>A texture on the graphics card that an interface can show.</summary>
public interface IPicture
{
    /// <summary>OpenGL's name of it; 0 while there is none.</summary>
    uint TextureId { get; }

    int Width { get; }

    int Height { get; }

    /// <summary>True for what a camera drew: its first row is the lowest.</summary>
    bool IsBottomUp { get; }
}
