using System.Security.Cryptography;

namespace Sixfold.Online.Wire;

/// <summary>What a client says when it knocks. None of it is secret, and the user id counts only once it is proven.</summary>
/// <param name="Region">Blank when any will do.</param>
/// <param name="Pass">What the server answered to the first knock, so it only talks to addresses that are there. Good for one connection.</param>
/// <param name="Draw">The client's own part in the connection's keys, another one for each knock.</param>
internal sealed record Hello(OnlineService Service, string UserId, long TokenExpiry, string AppVersion, string Region, byte[] Pass, byte[] Draw)
{
    /// <summary>
    /// Raise it whenever a message changes its form, and the game's <c>appVersion</c> with it, by which players hear that they have to update.
    /// </summary>
    internal const byte Protocol = 14;

    /// <summary>Bytes that a client draws for each connection.</summary>
    private const int DrawSize = 16;

    /// <summary>Makes sure that a stray packet of some other program isn't taken for a client.</summary>
    private const int Magic = 0x36584953;

    /// <summary>The same with a new draw.</summary>
    public Hello Redraw() => this with { Draw = RandomNumberGenerator.GetBytes(DrawSize) };

    public void Write(WireWriter writer) => writer.Begin(Protocol).Int(Magic).Byte((byte)Service).String(UserId).Long(TokenExpiry).String(AppVersion).String(Region).Block(Pass).Block(Draw);

    public static Hello Read(ReadOnlySpan<byte> message)
    {
        var reader = new WireReader(message);
        if (reader.Byte() != Protocol || reader.Int() != Magic)
            throw new WireException("Another protocol.");

        var hello = new Hello((OnlineService)reader.Byte(), reader.String(), reader.Long(), reader.String(), reader.String(), reader.Block(), reader.Block());
        reader.ExpectEnd();
        return hello.UserId.Length is > 0 and <= 64 && hello.UserId.All(char.IsAsciiLetterOrDigit) && hello.Draw.Length == DrawSize ? hello : throw new WireException("Nobody knocks like this.");
    }
}
