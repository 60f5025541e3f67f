using R3;

namespace Sixfold.Game.Core;

/// <summary>Ties the per-frame hooks of a pooled component to the streams of its pool.</summary>
internal static class PoolStreams
{
    public static CompositeDisposable Subscribe(
        (Observable<float> Stream, Action Hook) update, (Observable<float> Stream, Action Hook) fixedUpdate, (Observable<float> Stream, Action Hook) lateUpdate) =>
    [
        update.Stream.Subscribe(update.Hook, static (_, hook) => hook()),
        fixedUpdate.Stream.Subscribe(fixedUpdate.Hook, static (_, hook) => hook()),
        lateUpdate.Stream.Subscribe(lateUpdate.Hook, static (_, hook) => hook()),
    ];
}
