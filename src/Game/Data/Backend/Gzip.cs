using System.IO.Compression;

namespace Sixfold.Game.Data;

/// <summary>The form in which profiles and patches travel.</summary>
internal static class Gzip
{
    // A profile has some tens of kilobytes.
    private const int MostBytes = 32 << 20;

    public static byte[] Pack(byte[] bytes)
    {
        using var packed = new MemoryStream();
        using (var gzip = new GZipStream(packed, CompressionLevel.Optimal))
            gzip.Write(bytes);
        return packed.ToArray();
    }

    /// <exception cref="InvalidDataException">This is no gzip, or more than any profile holds.</exception>
    public static byte[] Unpack(byte[] bytes)
    {
        using var gzip = new GZipStream(new MemoryStream(bytes), CompressionMode.Decompress);
        using var unpacked = new MemoryStream();
        var buffer = new byte[64 << 10];
        for (int read; (read = gzip.Read(buffer)) > 0;)
        {
            unpacked.Write(buffer, 0, read);
            if (unpacked.Length > MostBytes)
                throw new InvalidDataException("This is too much for a profile.");
        }

        return unpacked.ToArray();
    }
}
