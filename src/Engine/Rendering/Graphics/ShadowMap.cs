using System.Numerics;

namespace Sixfold.Engine;

/// <summary>How deep the sunlight reaches into a part of the world.</summary>
internal sealed unsafe class ShadowMap
{
    private uint framebuffer;
    private uint texture;

    /// <summary>From the world into the map: x and y its place, z the depth, all 0 to 1.</summary>
    public Matrix4x4 Matrix { get; private set; }

    /// <summary>Metres across one of its pixels.</summary>
    public float TexelSize { get; private set; }

    public int Size { get; private set; }

    /// <summary>Fits the map around what the camera sees nearby; answers with the matrix that draws it, depth 0 to 1.</summary>
    public Matrix4x4 Fit(Camera camera, SceneLight light, int size)
    {
        // A ball around the near part of the view keeps its size as the camera turns, so shadow edges don't crawl.
        var reach = Math.Min(light.shadowDistance, camera.far);
        var forward = camera.Transform.Forward;
        var center = camera.Transform.Position + forward * (reach * 0.42f);
        return Fit(center, reach * 0.62f, light.ToSun, size);
    }

    /// <summary>Fits the map around a ball.</summary>
    public Matrix4x4 Fit(Vector3 center, float radius, Vector3 toSun, int size)
    {
        Make(size);
        TexelSize = radius * 2 / size;
        var view = Matrix4x4.CreateLookTo(Vector3.Zero, -toSun, Math.Abs(toSun.Y) > 0.99f ? Vector3.UnitX : Vector3.UnitY);
        var seen = Vector3.Transform(center, view);
        seen.X = MathF.Floor(seen.X / TexelSize) * TexelSize;
        seen.Y = MathF.Floor(seen.Y / TexelSize) * TexelSize;
        // Things between the ball and the sun throw shadows into it.
        const float above = 60;
        var projection = Matrix4x4.CreateOrthographicOffCenter(seen.X - radius, seen.X + radius, seen.Y - radius, seen.Y + radius, -seen.Z - radius - above, -seen.Z + radius);
        var matrix = view * projection;
        Matrix = matrix * Matrix4x4.CreateScale(0.5f, 0.5f, 1) * Matrix4x4.CreateTranslation(0.5f, 0.5f, 0);
        return matrix;
    }

    public void Bind()
    {
        Gl.BindFramebuffer(Gl.Framebuffer, framebuffer);
        Gl.Disable(Gl.ScissorTest);
        Gl.Viewport(0, 0, Size, Size);
        Gl.DepthMask(1);
        Gl.Clear(Gl.DepthBufferBit);
    }

    public void BindTexture()
    {
        Gl.ActiveTexture(Gl.Texture0 + ShaderProgram.ShadowTexture);
        Gl.BindTexture(Gl.Texture2D, texture);
        Gl.ActiveTexture(Gl.Texture0);
    }

    public void Make(int size)
    {
        if (Size == size)
            return;
        GraphicsTrash.Add(GraphicsTrash.Kind.Framebuffer, framebuffer);
        GraphicsTrash.Add(GraphicsTrash.Kind.Texture, texture);
        Size = size;
        texture = Gl.MakeTexture(size, size, Gl.DepthComponent24, Gl.DepthComponent, Gl.UnsignedInt);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureCompareMode, (int)Gl.CompareRefToTexture);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureCompareFunc, (int)Gl.LessEqual);
        framebuffer = Gl.MakeFramebuffer();
        Gl.FramebufferTexture2D(Gl.Framebuffer, Gl.DepthAttachment, Gl.Texture2D, texture, 0);
        Gl.DrawBuffer(0);
        Gl.ReadBuffer(0);
    }
}
