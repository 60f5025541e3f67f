namespace Sixfold.Game.Core;

/// <summary>How something that took several frames ended. Only for whoever builds on the game, which itself uses <c>BackendAnswer</c>.</summary>
public interface IOperationResult
{
    Exception? Error { get; set; }

    bool Success { get; }

    object? GetData();

    void Reset();

    void SetData(object? data);
}
