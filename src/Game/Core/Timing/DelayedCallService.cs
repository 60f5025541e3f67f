using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <inheritdoc cref="IDelayedCallService"/>
[InjectionAlias(typeof(IDelayedCallService))]
public sealed class DelayedCallService : Service, IDelayedCallService
{
    /// <summary>Pending calls after the last pass; for looking only.</summary>
    [NotAuthored]
    public int DalayedCallsCount;

    private readonly List<DelayedCallbackItem> delayedCalls = [];

    public void DelayedCall(float delay, Action callback, bool checkNull = false) =>
        Queue(new DelayedCallbackItem(World.Clock.RealNow + delay, callback, checkNull));

    public void DoInMainThread(Action callback) => Queue(new DelayedCallbackItem(0, callback, false));

    public void RemoveDelayedCallsTo(Action callback) => delayedCalls.RemoveAll(item => item.DelCallback == callback);

    protected override void OnFrame()
    {
        for (var i = 0; i < delayedCalls.Count;)
        {
            var item = delayedCalls[i];
            if (item.Delay > World.Clock.RealNow)
            {
                i++;
                continue;
            }
            delayedCalls.RemoveAt(i);
            if (item.DelCallback is null || (item.CheckNull && item.DelCallback.Target is null or EngineObject { IsDestroyed: true }))
                Log("sorry delaycall listener are unavalible at the moment, please send sms or call again later");
            else
                item.DelCallback();
        }
        DalayedCallsCount = delayedCalls.Count;
    }

    private void Queue(DelayedCallbackItem item)
    {
        delayedCalls.Add(item);
        DalayedCallsCount = delayedCalls.Count;
    }

    /// <param name="Delay">When it is due, in real seconds since the start.</param>
    private readonly record struct DelayedCallbackItem(double Delay, Action DelCallback, bool CheckNull);
}
