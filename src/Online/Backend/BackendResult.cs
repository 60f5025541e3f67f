using System.Diagnostics.CodeAnalysis;

namespace Sixfold.Online.Backend;

/// <summary>An answer or an error, never both.</summary>
public readonly record struct BackendResult<T>(T? Value, BackendError? Error)
    where T : class
{
    [MemberNotNullWhen(true, nameof(Value))]
    [MemberNotNullWhen(false, nameof(Error))]
    public bool IsSuccess => Error is null;
}
