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
        private readonly List<IFrameRunnerWorkItem?> items = [];
        private long frame;

        public override long GetFrameCount() => frame;

        public override void Register(IFrameRunnerWorkItem callback) => items.Add(callback);

        public void Run()
        {
            frame++;
            var count = items.Count;
            var kept = 0;
            for (var i = 0; i < count; i++)
            {
                var item = items[i]!;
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
            if (kept < count)
                items.RemoveRange(kept, count - kept);
        }
    }
}
