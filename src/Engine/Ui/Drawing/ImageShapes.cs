namespace Sixfold.Engine;

internal static class ImageShapes
{
    public static void Build(Image image, MeshBuilder mesh) { }
}
