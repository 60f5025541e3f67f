namespace Sixfold.Engine;

/// <summary>A texture that cameras draw into: set it as <see cref="Camera.target"/>.</summary>
public sealed class RenderTexture : Texture
{
    private DrawTarget? target;

    /// <param name="width">Pixels.</param>
    /// <param name="height">Pixels.</param>
    public RenderTexture(int width, int height) : base(width, height) { }

    public override bool IsBottomUp => true;

    internal DrawTarget Target
    {
        get
        {
            if (target is not null)
                return target;
            target = new DrawTarget(Width, Height, samples: 0);
            Id = target.Texture;
            return target;
        }
    }

    protected internal override void Release()
    {
        target?.Release();
        target = null;
        // The texture went with the target.
        Id = 0;
    }
}
