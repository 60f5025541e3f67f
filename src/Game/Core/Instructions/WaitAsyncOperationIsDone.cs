using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Waits until something that loads is there.</summary>
public sealed class WaitAsyncOperationIsDone(Wait asyncOperation) : Wait
{
    public override bool KeepWaiting => asyncOperation.KeepWaiting;
}
