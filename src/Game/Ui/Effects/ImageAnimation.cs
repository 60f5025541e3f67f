using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>
/// Shows one picture after the other, from a random one on. Once hidden it is gone for good.
/// Only for whoever builds on the game, which itself uses <c>ClipPlayer</c>.
/// </summary>
public sealed class ImageAnimation : Component
{
    public bool destroyOnEnd;
    public bool loop = true;

    /// <summary>Frames for each picture.</summary>
    public int spritePerFrame = 6;

    public Sprite[] sprites = [];

    private Image? image;
    private int frame;
    private int index;

    protected override void OnCreate()
    {
        image = Get<Image>();
        index = URandom.visual.Range(0, sprites.Length);
    }

    protected override void OnFrame()
    {
        if (sprites.Length == 0 || (!loop && index == sprites.Length) || ++frame < spritePerFrame)
            return;
        if (image.Exists())
            image.Sprite = sprites[index];
        frame = 0;
        if (++index < sprites.Length)
            return;
        if (loop)
            index = 0;
        if (destroyOnEnd)
            Owner.Destroy();
    }

    protected override void OnDisable() => Owner.Destroy();
}
