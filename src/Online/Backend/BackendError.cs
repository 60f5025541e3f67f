namespace Sixfold.Online.Backend;

public sealed record BackendError(BackendErrorCode Code, string Message)
{
    public override string ToString() => $"{(int)Code} {Message}";
}
