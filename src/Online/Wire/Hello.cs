namespace Sixfold.Online.Wire;

/// <summary>What a client says when it knocks. None of it is secret, and the user id counts only once it is proven.</summary>
/// <param name="Region">Blank when any will do.</param>
/// <param name="Pass">What the server answered to the first knock, so it only talks to addresses that are there.</param>
internal sealed record Hello(OnlineService Service, string UserId, long TokenExpiry, string AppVersion, string Region, byte[] Pass)
{
    /// <summary>Raise it whenever a message changes its form.</summary>
    private const byte Protocol = 10;

    /// <summary>Makes sure that a stray packet of some other program isn't taken for a client.</summary>
    private const int Magic = 0x36584953;

    public void Write(WireWriter writer) => writer.Begin(Protocol).Int(Magic).Byte((byte)Service).String(UserId).Long(TokenExpiry).String(AppVersion).String(Region).Block(Pass);

    public static Hello Read(ReadOnlySpan<byte> message)
    {
        var reader = new WireReader(message);
        if (reader.Byte() != Protocol || reader.Int() != Magic)
            throw new WireException("Another protocol.");

        var hello = new Hello((OnlineService)reader.Byte(), reader.String(), reader.Long(), reader.String(), reader.String(), reader.Block());
        reader.ExpectEnd();
        return hello.UserId.Length is > 0 and <= 64 && hello.UserId.All(char.IsAsciiLetterOrDigit) ? hello : throw new WireException("No user has such an id.");
    }
}
