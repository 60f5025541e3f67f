using NVorbis;

namespace Sixfold.Engine;

/// <summary>Reads .ogg. Short sounds are decoded at once, long pieces while they play.</summary>
internal sealed class ClipReader : ContentReader
{
    private const int LongFromSeconds = 6;

    public override IReadOnlyList<string> Endings { get; } = [".ogg"];

    public override object Decode(ContentFile file)
    {
        var bytes = file.ReadBytes();
        using var reader = new VorbisReader(new MemoryStream(bytes, writable: false));
        if (reader.Channels > 2)
            throw new InvalidDataException($"a sound has one or two channels, not {reader.Channels}.");
        var count = checked((int)reader.TotalSamples);
        if (count > LongFromSeconds * reader.SampleRate)
            return new ClipSamples(bytes, reader.Channels, reader.SampleRate, count);

        var samples = new short[count * reader.Channels];
        Decode(reader, samples, null);
        return new ClipSamples(samples, reader.Channels, reader.SampleRate);
    }

    public override Asset Finish(object decoded, ContentFile file) => new AudioClip((ClipSamples)decoded);

    /// <summary>Fills the array from the reader's place on and tells after each piece how far it is.</summary>
    internal static void Decode(VorbisReader reader, short[] samples, Action<int>? progress)
    {
        var piece = new float[8192 * reader.Channels];
        var done = 0;
        while (done < samples.Length)
        {
            var got = reader.ReadSamples(piece, 0, Math.Min(piece.Length, samples.Length - done));
            if (got <= 0)
                break;
            for (var i = 0; i < got; i++)
                samples[done + i] = (short)Math.Clamp(MathF.Round(piece[i] * 32767), short.MinValue, short.MaxValue);
            done += got;
            progress?.Invoke(done);
        }
    }
}
