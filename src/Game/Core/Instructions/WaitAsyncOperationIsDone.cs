using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Waits until something that loads is there.</summary>
public sealed class WaitAsyncOperationIsDone(Wait asyncOperation) : Wait
{
    private readonly Wait _asyncOperation = asyncOperation;

    public override bool KeepWaiting => _asyncOperation.KeepWaiting;
}
