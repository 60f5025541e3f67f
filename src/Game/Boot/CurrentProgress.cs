namespace Sixfold.Game.Boot;

/// <summary>The part of the boot bar that the running stage fills.</summary>
internal sealed class CurrentProgress
{
    private float startProgress;
    private float endProgress;

    public void SetProgressRange(float min, float max) => (startProgress, endProgress) = (min, max);

    /// <summary>The stage's own progress, 0 to 1, as a place on the whole bar.</summary>
    public float GetCurrentProgress(float progress) => float.Lerp(startProgress, endProgress, Math.Clamp(progress, 0, 1));
}
