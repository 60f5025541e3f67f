using System.Collections.Concurrent;
using R3;

namespace Sixfold.Engine;

/// <summary>Drives reactive streams by the world's frames: <c>Observable.EveryUpdate(World.Streams.Frame)</c>.</summary>
public sealed class FrameStreams
{
    private readonly Provider[] providers = [new(), new(), new(), new()];

    public FrameProvider Frame => providers[(int)FrameStage.Frame];

    public FrameProvider LateFrame => providers[(int)FrameStage.LateFrame];

    public FrameProvider FixedStep => providers[(int)FrameStage.FixedStep];

    public FrameProvider FrameEnd => providers[(int)FrameStage.FrameEnd];

    internal void Run(FrameStage stage) => providers[(int)stage].Run();

    private sealed class Provider : FrameProvider
    {
        private readonly ConcurrentQueue<IFrameRunnerWorkItem> coming = new();
        private readonly List<IFrameRunnerWorkItem> items = [];
        private long frame;

        public override long GetFrameCount() => frame;

        /// <summary>Also from other threads: so a stream comes back to the world's own.</summary>
        public override void Register(IFrameRunnerWorkItem callback) => coming.Enqueue(callback);

        public void Run()
        {
            frame++;
            // Subscribers that come while the others run wait for the next time.
            while (coming.TryDequeue(out var next))
                items.Add(next);
            var kept = 0;
            for (var i = 0; i < items.Count; i++)
            {
                var item = items[i];
                var goesOn = false;
                try
                {
                    goesOn = item.MoveNext(frame);
                }
                catch (Exception error)
                {
                    Log.Exception(error, "a per-frame stream");
                }
                if (goesOn)
                    items[kept++] = item;
            }
            items.RemoveRange(kept, items.Count - kept);
        }
    }
}
