using System.Net;
using System.Security.Cryptography;
using System.Text;

namespace Sixfold.Server;

/// <summary>
/// Proves that a client really has the address it knocks from: it must send back a pass that was sent only there. Anybody can knock in
/// another's name, so the server stores nothing until the pass comes back. One pass opens one connection, so a recorded one is useless. For
/// one thread at a time.
/// </summary>
internal sealed class AddressPass
{
    private const int DrawSize = 12;
    private const int SignatureSize = 12;
    private const long Lifetime = 30_000;

    private readonly byte[] key = RandomNumberGenerator.GetBytes(32);

    /// <summary>Passes already used, by the period in which they were; older ones have run out anyway.</summary>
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
