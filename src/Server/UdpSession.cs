using System.Diagnostics;
using System.Security.Cryptography;
using LiteNetLib;
using Sixfold.Online.Links;
using Sixfold.Online.Wire;

namespace Sixfold.Server;

/// <summary>One connected client of one service. Until it has proven who it is, no hub knows of it.</summary>
internal sealed class UdpSession(NetPeer peer, Hello hello, IHub hub) : HubPeer(hello.UserId, hello.AppVersion)
{
    /// <summary>Several times what the busiest honest client sends: the master of a full room with its bots.</summary>
    private const int MessagesPerSecond = 1500;
    private const int BytesPerSecond = 512 * 1024;
    private const int BurstSeconds = 3;

    private readonly long start = Stopwatch.GetTimestamp();
    private FlowMeter messages = new(MessagesPerSecond, BurstSeconds);
    private FlowMeter bytes = new(BytesPerSecond, BurstSeconds);

    public NetPeer Peer { get; } = peer;

    public Hello Hello { get; } = hello;

    public IHub Hub { get; } = hub;

    /// <summary>This end's part in the connection's keys.</summary>
    public byte[] Draw { get; } = RandomNumberGenerator.GetBytes(SecureChannel.DrawSize);

    /// <summary>Null until the client has told its part.</summary>
    public SecureChannel? Channel { get; set; }

    /// <summary>A message of his opened, so he has the token of the player he claims to be.</summary>
    public bool IsProven { get; set; }

    public bool IsGone { get; set; }

    public TimeSpan Age => Stopwatch.GetElapsedTime(start);

    public bool TakesTooMuch(int size) => !messages.Take(1) || !bytes.Take(size);

    public override void Send(ReadOnlySpan<byte> message, bool reliable = true) => Channel!.Send(message, reliable);
}
