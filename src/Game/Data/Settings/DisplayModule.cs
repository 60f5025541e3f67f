using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>What the player's options ask of the window and of drawing. The program that owns them takes it up from here.</summary>
public sealed class DisplayModule : WorldModule
{
    /// <summary>Most frames in a second.</summary>
    public int FrameRate { get; set; } = 60;

    /// <summary>0 for the plainest.</summary>
    public int QualityLevel { get; set; } = 1;

    /// <summary>How often each texture is halved in size, 0 to 3.</summary>
    public int TextureHalvings { get; set; }

    /// <summary>Size of the drawn 3D picture as a share of the window's, whose own size stays.</summary>
    public float ResolutionScale { get; set; } = 1;
}
