namespace Sixfold.Engine;

/// <summary>A picture with depth on the graphics card, with several samples a pixel if wanted.</summary>
internal sealed unsafe class DrawTarget
{
    private readonly uint framebuffer, depth, samplesFramebuffer, samplesColor;

    public DrawTarget(int width, int height, int samples, bool hasDepth = true)
    {
        Gl.Load();
        (Width, Height, Samples, HasDepth) = (width, height, samples, hasDepth);
        Texture = Gl.MakeTexture(width, height, Gl.Rgba8, Gl.Rgba, Gl.UnsignedByte);
        framebuffer = Gl.MakeFramebuffer();
        Gl.FramebufferTexture2D(Gl.Framebuffer, Gl.ColorAttachment0, Gl.Texture2D, Texture, 0);
        if (samples > 0)
        {
            samplesFramebuffer = Gl.MakeFramebuffer();
            samplesColor = Attach(Gl.ColorAttachment0, Gl.Rgba8);
        }
        if (hasDepth)
            depth = Attach(Gl.DepthAttachment, Gl.DepthComponent24);
        if (Gl.CheckFramebufferStatus(Gl.Framebuffer) == Gl.FramebufferComplete)
            return;
        Release();
        throw new InvalidOperationException($"The graphics card has no picture of {width} x {height} with {samples} samples.");
    }

    public int Width { get; }

    public int Height { get; }

    public int Samples { get; }

    public bool HasDepth { get; }

    /// <summary>Complete after <see cref="Resolve"/>.</summary>
    public uint Texture { get; }

    /// <summary>Frames since it was last used, for code that keeps several.</summary>
    public int Idle { get; set; }

    public void Bind()
    {
        Gl.BindFramebuffer(Gl.Framebuffer, Samples > 0 ? samplesFramebuffer : framebuffer);
        Gl.Disable(Gl.ScissorTest);
        Gl.Viewport(0, 0, Width, Height);
    }

    /// <summary>Brings the samples together.</summary>
    public void Resolve()
    {
        if (Samples == 0)
            return;
        Gl.BindFramebuffer(Gl.ReadFramebuffer, samplesFramebuffer);
        Gl.BindFramebuffer(Gl.DrawFramebuffer, framebuffer);
        Gl.BlitFramebuffer(0, 0, Width, Height, 0, 0, Width, Height, Gl.ColorBufferBit, Gl.Nearest);
    }

    public void Release()
    {
        GraphicsTrash.Add(GraphicsTrash.Kind.Framebuffer, framebuffer);
        GraphicsTrash.Add(GraphicsTrash.Kind.Framebuffer, samplesFramebuffer);
        GraphicsTrash.Add(GraphicsTrash.Kind.Renderbuffer, samplesColor);
        GraphicsTrash.Add(GraphicsTrash.Kind.Renderbuffer, depth);
        GraphicsTrash.Add(GraphicsTrash.Kind.Texture, Texture);
    }

    private uint Attach(uint place, uint format)
    {
        uint id;
        Gl.GenRenderbuffers(1, &id);
        Gl.BindRenderbuffer(Gl.Renderbuffer, id);
        Gl.RenderbufferStorageMultisample(Gl.Renderbuffer, Samples, format, Width, Height);
        Gl.FramebufferRenderbuffer(Gl.Framebuffer, place, Gl.Renderbuffer, id);
        return id;
    }
}
