namespace Sixfold.Engine;

/// <summary>What a camera does with the picture before it draws.</summary>
public enum ClearMode
{
    /// <summary>Sky and fog of the scene.</summary>
    Sky,

    /// <summary>One colour.</summary>
    Color,

    /// <summary>Draws over what is there, in front of it.</summary>
    DepthOnly,

    Nothing,
}
