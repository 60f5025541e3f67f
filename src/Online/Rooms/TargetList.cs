namespace Sixfold.Online.Rooms;

/// <summary>Everyone who listens to a client. A callback may add and remove targets; that counts from the next callback on.</summary>
internal sealed class TargetList(CallbackGuard guard)
{
    private IRoomTarget[] targets = [];

    public void Add(IRoomTarget target)
    {
        if (!targets.Contains(target))
            targets = [.. targets, target];
    }

    public void Remove(IRoomTarget target) => targets = Array.FindAll(targets, other => other != target);

    public void Raise(Action<IRoomTarget> callback)
    {
        foreach (var target in targets)
            guard.Run(() => callback(target));
    }
}
