namespace Sixfold.Engine;

/// <summary>What happens to a camera's picture after it is drawn. Cameras that draw over each other share the strongest.</summary>
public sealed class CameraEffects : Component
{
    /// <summary>Light that spills from glowing materials; 0 is none.</summary>
    public float glow = 0.8f;

    /// <summary>How far it spills, 0 to 1.</summary>
    public float glowSpread = 0.5f;

    /// <summary>0 keeps the colours, 1 takes them; below 0 they grow stronger.</summary>
    public float greyScale;

    /// <summary>Darkness towards the corners, 0 to 1.</summary>
    public float vignette = 0.22f;

    private float greyTarget;
    private float greySpeed;

    /// <summary>Takes the colours away or brings them back, over so many seconds.</summary>
    public void FadeGreyScale(float target, float seconds)
    {
        greyTarget = target;
        greySpeed = seconds > 0 ? Math.Abs(target - greyScale) / seconds : 0;
        if (greySpeed == 0)
            greyScale = target;
    }

    protected internal override void OnLateFrame()
    {
        if (greySpeed == 0)
            return;
        var step = greySpeed * Time.Delta;
        greyScale = Math.Abs(greyTarget - greyScale) <= step ? greyTarget : greyScale + Math.Sign(greyTarget - greyScale) * step;
        if (greyScale == greyTarget)
            greySpeed = 0;
    }
}
