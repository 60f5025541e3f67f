using System.Buffers.Binary;
using NVorbis;

namespace Sixfold.Engine;

/// <summary>Reads .ogg.</summary>
internal sealed class ClipReader : ContentReader
{
    private const int LongFromSeconds = 6;

    public override IReadOnlyList<string> Endings { get; } = [".ogg"];

    public override object Decode(ContentFile file)
    {
        var bytes = file.ReadBytes();
        var (channels, rate, count) = ReadFormat(bytes);
        if (channels is not (1 or 2))
            throw new InvalidDataException($"a sound has one or two channels, not {channels}.");
        var samples = new ClipSamples(bytes, channels, rate, count, isLong: count > LongFromSeconds * rate);
        if (!IsHeadless)
            samples.Prepare();
        return samples;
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

    /// <summary>
    /// What the file's first and last page tell. A decoder would first build its tables, which takes as long as decoding a
    /// short sound.
    /// </summary>
    private static (int Channels, int Rate, int Count) ReadFormat(ReadOnlySpan<byte> file)
    {
        const int format = 28;
        var lastPage = file.LastIndexOf("OggS"u8);
        if (file.Length < format + 16 || !file.StartsWith("OggS"u8) || !file[format..].StartsWith("\u0001vorbis"u8) || lastPage + 14 > file.Length)
            throw new InvalidDataException("this is no Vorbis sound.");
        var count = BinaryPrimitives.ReadInt64LittleEndian(file[(lastPage + 6)..]);
        return (file[format + 11], BinaryPrimitives.ReadInt32LittleEndian(file[(format + 12)..]), checked((int)Math.Max(count, 0)));
    }
}
