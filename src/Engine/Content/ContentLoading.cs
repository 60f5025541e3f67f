namespace Sixfold.Engine;

/// <summary>An asset on its way in. A routine can wait for it; reading <see cref="IsDone"/> keeps it moving.</summary>
public sealed class ContentLoading<T> : Wait where T : EngineObject
{
    private readonly Content content;
    private readonly string path;
    private readonly ReadingAhead preparation;
    private readonly long askedIn = Time.FrameCount;
    private bool isDone;

    internal ContentLoading(Content content, string path, ReadingAhead preparation) =>
        (this.content, this.path, this.preparation) = (content, path, preparation);

    /// <summary>0 to 1.</summary>
    public float Progress => IsDone ? 1 : preparation.IsCompleted ? 0.9f : Math.Min(0.8f, (Time.FrameCount - askedIn) * 0.05f);

    /// <summary>True from the next frame on, at the earliest.</summary>
    public bool IsDone
    {
        get
        {
            if (isDone || !preparation.IsCompleted || Time.FrameCount == askedIn)
                return isDone;
            isDone = true;
            Asset = content.FinishLoading<T>(path, preparation);
            return true;
        }
    }

    /// <summary>Null while loading, when there is none of this type at the path, and when its file is broken, which is logged.</summary>
    public T? Asset { get; private set; }

    public override bool KeepWaiting => !IsDone;
}
