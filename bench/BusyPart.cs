/*
 * Counts two calls a frame, one from the pooled update and one from the event it sends to itself,
 * so that `CharacterFigures` can tell whether its parts really run.
 */
using Sixfold.Game.Core;

namespace Sixfold.Bench;

/// <summary>Works every frame and tells an event that it hears itself.</summary>
public sealed class BusyPart : DIPhotonPoolableBehaviour
{
    public static int Calls { get; private set; }

    /// <summary>
    /// Parts on one owner register there together; the random ending keeps their events apart.
    /// </summary>
    private readonly NamedEvent<Action<float, Engine.SceneObject>> work = new("OnWork" + Random.Shared.Next());

    public override void PoolStart()
    {
        base.PoolStart();
        NamedEvents.Register(Owner, work, OnWork);
    }

    protected override void PoolUpdate()
    {
        Calls++;
        NamedEvents.Execute(Owner, work, 1f, Owner);
    }

    private void OnWork(float amount, Engine.SceneObject by) => Calls++;
}
