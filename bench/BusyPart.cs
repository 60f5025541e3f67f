using Sixfold.Game.Core;

namespace Sixfold.Bench;

/// <summary>Works every frame and tells an event that it hears itself.</summary>
public sealed class BusyPart : DIPhotonPoolableBehaviour
{
    public static int Calls { get; private set; }

    private readonly string eventName = "OnWork" + Random.Shared.Next();

    public override void PoolStart()
    {
        base.PoolStart();
        NamedEvents.Register(Owner, eventName, OnWork);
    }

    protected override void PoolUpdate()
    {
        Calls++;
        NamedEvents.Execute(Owner, eventName, 1f, Owner);
    }

    private void OnWork(float amount, Engine.SceneObject by) => Calls++;
}
