namespace Sixfold.Game.Core;

/// <inheritdoc cref="IOperationResult"/>
/// <remarks>Only for whoever builds on the game, which itself uses <c>BackendAnswer</c>.</remarks>
public class OperationResult : IOperationResult
{
    public Exception? Error { get; set; }

    public bool Success => Error is null;

    public virtual object? GetData() => null;

    public virtual void Reset() => Error = null;

    public virtual void SetData(object? data) { }
}

/// <inheritdoc cref="IOperationResult"/>
public sealed class OperationResult<T> : OperationResult
{
    public T? Data { get; private set; }

    public override object? GetData() => Data;

    public override void Reset()
    {
        Data = default;
        base.Reset();
    }

    /// <summary>A value of another type fails and changes nothing.</summary>
    public override void SetData(object? data) => Data = (T?)data;
}
