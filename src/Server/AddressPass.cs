using System.Net;
using System.Security.Cryptography;
using System.Text;

namespace Sixfold.Server;

/// <summary>
/// Shows that a client gets what is sent to him: he brings back what only his address has received. Nothing is kept for whoever doesn't,
/// as a knock can be sent in anyone's name. One pass opens one connection, so nobody plays back a recorded one. For one thread at a time.
/// </summary>
internal sealed class AddressPass
{
    private const int DrawSize = 12;
    private const int SignatureSize = 12;
    private const long Lifetime = 30_000;

    private readonly byte[] key = RandomNumberGenerator.GetBytes(32);

    /// <summary>Of this period and the one before.</summary>
    private readonly Dictionary<long, HashSet<string>> used = [];

    private static long Period => Environment.TickCount64 / Lifetime;

    public byte[] For(IPEndPoint place)
    {
        var draw = RandomNumberGenerator.GetBytes(DrawSize);
        return [.. draw, .. Sign(place, draw, Period)];
    }

    public bool IsGood(IPEndPoint place, byte[] pass)
    {
        if (pass.Length != DrawSize + SignatureSize || used.Values.Any(passes => passes.Contains(Convert.ToHexString(pass))))
            return false;

        var (draw, signature) = (pass[..DrawSize], pass[DrawSize..]);
        return CryptographicOperations.FixedTimeEquals(signature, Sign(place, draw, Period))
            || CryptographicOperations.FixedTimeEquals(signature, Sign(place, draw, Period - 1));
    }

    public void Use(byte[] pass)
    {
        var period = Period;
        if (!used.TryGetValue(period, out var passes))
        {
            used[period] = passes = [];
            foreach (var old in used.Keys.Where(old => old < period - 1))
                used.Remove(old);
        }

        passes.Add(Convert.ToHexString(pass));
    }

    private byte[] Sign(IPEndPoint place, byte[] draw, long period) =>
        HMACSHA256.HashData(key, Encoding.UTF8.GetBytes($"{place} {period} {Convert.ToHexString(draw)}"))[..SignatureSize];
}
