namespace Sixfold.Engine;

/// <summary>Blurs what its camera and those before it drew, for an interface in front of it.</summary>
public sealed class BackgroundBlur : Component
{
    /// <summary>Shows the blur in the view itself; else only <see cref="Picture"/> has it.</summary>
    public bool showsInView = true;

    /// <summary>0 to 1.</summary>
    public float strength = 1;

    /// <summary>The blurred view, for pictures of the interface; null before the first frame and while switched off.</summary>
    public Texture? Picture { get; internal set; }

    protected internal override void OnDisable()
    {
        (Picture as RenderTexture)?.Release();
        Picture = null;
    }
}
