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

    /// <param name="kind">What it names.</param>
    /// <param name="id">0 is nothing.</param>
    /// <param name="generation">The window it was made in; 0 for the present one.</param>
    public static void Add(Kind kind, uint id, int generation = 0)
    {
        if (id != 0 && (generation == 0 || generation == Gl.Generation))
            Ids.Enqueue((kind, id));
    }

    /// <summary>The window took it all with it.</summary>
    public static void Forget() => Ids.Clear();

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
