using System.Globalization;
using System.Net;

namespace Sixfold.Online;

/// <summary>Where a server listens. One port number serves both UDP (rooms, chat, voice) and TCP (player backend).</summary>
/// <param name="Region">Name under which the player's settings know it. Blank matches whatever the server calls itself.</param>
/// <param name="Fingerprint">SHA-256 of its certificate in hexadecimal. Blank: the first certificate seen is kept and asked for from then on.</param>
public sealed record ServerAddress(string Host, int Port = ServerAddress.DefaultPort, string Region = "", string Fingerprint = "")
{
    public const int DefaultPort = 27450;

    /// <summary>Host and port, as players write them.</summary>
    public string Place => Host.Contains(':') ? $"[{Host}]:{Port}" : $"{Host}:{Port}";

    /// <summary>The same in the list of known servers.</summary>
    internal string StoredPlace => $"{Host}:{Port}";

    public bool IsOnThisMachine => Host == "localhost" || (IPAddress.TryParse(Host, out var address) && IPAddress.IsLoopback(address));

    /// <summary>A fingerprint as people compare it, in groups.</summary>
    public static string Spell(string fingerprint) => string.Join(' ', fingerprint.Chunk(8).Select(static group => new string(group)));

    /// <summary>Reads "host", "host:port", "[ip6]:port", each optionally followed by "#fingerprint". Null when the text is none of these.</summary>
    public static ServerAddress? Parse(string text, string region = "")
    {
        var mark = text.IndexOf('#');
        var fingerprint = mark < 0 ? "" : text[(mark + 1)..].Replace(" ", "", StringComparison.Ordinal);
        var place = (mark < 0 ? text : text[..mark]).Trim();
        var colon = place.LastIndexOf(':');
        var hasPort = colon >= 0 && (place.IndexOf(':') == colon || place[colon - 1] == ']');
        var port = DefaultPort;
        if (hasPort && !(int.TryParse(place[(colon + 1)..], NumberStyles.None, CultureInfo.InvariantCulture, out port) && port is > 0 and < 65536))
            return null;

        var host = hasPort ? place[..colon] : place;
        var kind = Uri.CheckHostName(host);
        // Without brackets nobody can tell a port from the address's end.
        return kind == UriHostNameType.Unknown || (kind == UriHostNameType.IPv6 && host[0] != '[') ? null : new ServerAddress(host.Trim('[', ']'), port, region, fingerprint);
    }
}
