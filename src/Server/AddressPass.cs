using System.Net;
using System.Security.Cryptography;
using System.Text;

namespace Sixfold.Server;

/// <summary>
/// Shows that a client gets what is sent to him: he brings back what only his address has received. Nothing is kept for whoever doesn't,
/// as a knock can be sent in anyone's name.
/// </summary>
internal sealed class AddressPass
{
    private const int Size = 16;
    private const long Lifetime = 30_000;

    private readonly byte[] key = RandomNumberGenerator.GetBytes(32);

    public byte[] For(IPEndPoint place) => Make(place, Environment.TickCount64 / Lifetime);

    public bool IsFrom(IPEndPoint place, byte[] pass)
    {
        var period = Environment.TickCount64 / Lifetime;
        return CryptographicOperations.FixedTimeEquals(pass, Make(place, period)) || CryptographicOperations.FixedTimeEquals(pass, Make(place, period - 1));
    }

    private byte[] Make(IPEndPoint place, long period) =>
        HMACSHA256.HashData(key, Encoding.UTF8.GetBytes($"{place} {period}"))[..Size];
}
