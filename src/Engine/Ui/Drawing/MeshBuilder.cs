using System.Numerics;

namespace Sixfold.Engine;

internal sealed class MeshBuilder
{
    public void AddPicture(IPicture picture, Vector2 min, Vector2 max, Vector4 part, Color color) { }
}
