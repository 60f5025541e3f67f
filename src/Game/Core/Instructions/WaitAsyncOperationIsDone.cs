using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Waits until something that loads is there. Only for whoever builds on the game, which itself uses <c>Wait</c>.</summary>
public sealed class WaitAsyncOperationIsDone(Wait asyncOperation) : Wait
{
    public override bool KeepWaiting => asyncOperation.KeepWaiting;
}
