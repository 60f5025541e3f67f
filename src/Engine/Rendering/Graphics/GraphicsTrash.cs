using System.Collections.Concurrent;

namespace Sixfold.Engine;

/// <summary>
/// Ids on the graphics card whose owner was collected without being released. The drawing thread gives them back, as no
/// other may.
/// </summary>
internal static class GraphicsTrash
{
    public enum Kind { Texture, Buffer, VertexArray, Framebuffer, Renderbuffer }

    private static readonly ConcurrentQueue<(Kind Kind, uint Id)> Ids = new();

    public static void Add(Kind kind, uint id)
    {
        if (id != 0)
            Ids.Enqueue((kind, id));
    }

    public static unsafe void Empty()
    {
        while (Ids.TryDequeue(out var next))
        {
            var id = next.Id;
            switch (next.Kind)
            {
                case Kind.Texture: Gl.DeleteTextures(1, &id); break;
                case Kind.Buffer: Gl.DeleteBuffers(1, &id); break;
                case Kind.VertexArray: Gl.DeleteVertexArrays(1, &id); break;
                case Kind.Framebuffer: Gl.DeleteFramebuffers(1, &id); break;
                case Kind.Renderbuffer: Gl.DeleteRenderbuffers(1, &id); break;
            }
        }
    }
}
