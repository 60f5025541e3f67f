namespace Sixfold.Engine.Tests;

/// <summary>Listens to a world while stepping it.</summary>
internal sealed class Loudspeaker(World world)
{
    private readonly float[] heard = new float[44100 / 50 * 2];

    public SoundTap Tap { get; } = new(world);

    /// <summary>Steps by fiftieths of a second; answers with the loudness (mean square) at both ears.</summary>
    public (float Left, float Right) Listen(float seconds)
    {
        var (left, right, frames) = (0f, 0f, (int)MathF.Round(seconds * 50));
        for (var i = 0; i < frames; i++)
        {
            world.Step(0.02f);
            Tap.Read(heard);
            for (var s = 0; s < heard.Length; s += 2)
            {
                left += heard[s] * heard[s];
                right += heard[s + 1] * heard[s + 1];
            }
        }
        var count = frames * heard.Length / 2;
        return (left / count, right / count);
    }
}
