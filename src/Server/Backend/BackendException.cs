using Sixfold.Online.Backend;

namespace Sixfold.Server.Backend;

/// <summary>A request that can't be fulfilled; the client is told so.</summary>
internal sealed class BackendException(BackendErrorCode code, string message) : Exception(message)
{
    public BackendErrorCode Code { get; } = code;
}
