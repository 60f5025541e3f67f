namespace Sixfold.Engine;

internal sealed class MeshCache
{
    public bool IsStale { get; set; } = true;
}
