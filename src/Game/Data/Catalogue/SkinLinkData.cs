using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>The material that covers one mesh of a character.</summary>
public sealed record SkinLinkData(int meshIndex, Material material);
