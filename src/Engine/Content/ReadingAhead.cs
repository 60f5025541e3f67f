namespace Sixfold.Engine;

/// <summary>Files on their way in on another thread.</summary>
/// <param name="Work">Never fails.</param>
/// <param name="Seen">Of the working thread until it is done.</param>
internal sealed record ReadingAhead(Task Work, HashSet<(string, Type)> Seen)
{
    public bool IsCompleted => Work.IsCompleted;
}
