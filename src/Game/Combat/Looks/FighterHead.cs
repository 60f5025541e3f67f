using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>A face with the colours of skin and hair.</summary>
public sealed class FighterHead
{
    public MeshRenderer? face;
    public Material? skin;
    public Material? hair;
}
