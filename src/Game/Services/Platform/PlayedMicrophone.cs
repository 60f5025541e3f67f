using System.Diagnostics;
using Sixfold.Engine;

namespace Sixfold.Game.Services;

/// <summary>A player who hums one tone, for tests and machines without a microphone.</summary>
/// <param name="hertz">The tone's height.</param>
public sealed class PlayedMicrophone(float hertz) : IMicrophoneAccess
{
    public bool IsGranted { get; set; } = true;

    public bool HasHeadset { get; set; } = true;

    public void Grant() => IsGranted = true;

    public IMicrophone Open(int sampleRate) => new Hum(hertz, sampleRate);

    private sealed class Hum(float hertz, int sampleRate) : IMicrophone
    {
        private readonly long start = Stopwatch.GetTimestamp();
        private long taken;

        public bool IsRecording { get; private set; } = true;

        public int Read(Span<short> into)
        {
            var ready = (long)(Stopwatch.GetElapsedTime(start).TotalSeconds * sampleRate) - taken;
            var count = (int)Math.Min(ready, into.Length);
            for (var i = 0; i < count; i++)
                into[i] = (short)(12000 * Math.Sin(taken++ % sampleRate * Math.Tau * hertz / sampleRate));
            return count;
        }

        public void Dispose() => IsRecording = false;
    }
}
