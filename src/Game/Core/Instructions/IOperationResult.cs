namespace Sixfold.Game.Core;

/// <summary>How something that took several frames ended.</summary>
public interface IOperationResult
{
    Exception? Error { get; set; }

    bool Success { get; }

    object? GetData();

    void Reset();

    void SetData(object? data);
}
