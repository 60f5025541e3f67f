using System.Diagnostics;
using System.Net;
using LiteNetLib;
using Sixfold.Online.Links;
using Sixfold.Online.Wire;

namespace Sixfold.Server;

/// <summary>One connected client of one service. Until it has proven who it is, no hub knows of it.</summary>
internal sealed class UdpSession(NetPeer peer, Hello hello, SecureChannel channel, IHub hub) : HubPeer(hello.UserId, hello.AppVersion)
{
    private readonly long start = Stopwatch.GetTimestamp();
    private FlowMeter messages = MakeMeter(hello.Service, rooms: 1500, chat: 40, voice: 200);
    private FlowMeter bytes = MakeMeter(hello.Service, rooms: 512 * 1024, chat: 64 * 1024, voice: 64 * 1024);

    public NetPeer Peer { get; } = peer;

    /// <inheritdoc cref="AddressMeter.HomeOf"/>
    public IPAddress Home { get; } = AddressMeter.HomeOf(peer.Address);

    public Hello Hello { get; } = hello;

    public IHub Hub { get; } = hub;

    /// <summary>One player has one connection to each service.</summary>
    public (OnlineService Service, string UserId) Key => (Hello.Service, UserId);

    public SecureChannel Channel { get; } = channel;

    /// <summary>A message of his opened, so he has the token of the player he claims to be.</summary>
    public bool IsProven { get; set; }

    public bool IsGone { get; set; }

    public TimeSpan Age => Stopwatch.GetElapsedTime(start);

    /// <summary>A message counts once, however many packets it takes.</summary>
    public bool TakesTooMuch(ReadOnlySpan<byte> packet) => !bytes.Take(packet.Length) || (!SecureChannel.GoesOn(packet) && !messages.Take(1));

    /// <summary>
    /// Each several times what the busiest honest client sends a second: the master of a full room with its bots, the owner of a party who
    /// tells everyone what each does, someone who talks without a pause. Chat may go far beyond that for a moment, as when fifty friends
    /// are told that one has come.
    /// </summary>
    private static FlowMeter MakeMeter(OnlineService service, double rooms, double chat, double voice) => service switch
    {
        OnlineService.Chat => new FlowMeter(chat, burstSeconds: 30),
        OnlineService.Voice => new FlowMeter(voice, burstSeconds: 3),
        _ => new FlowMeter(rooms, burstSeconds: 3),
    };

    public override TimeSpan Silence => TimeSpan.FromMilliseconds(Peer.TimeSinceLastPacket);

    public override void Send(ReadOnlySpan<byte> message, Delivery delivery = Delivery.Ordered, Receipt? receipt = null) => Channel.Send(message, delivery, receipt);

    public override void SendOpenly(ReadOnlySpan<byte> message, Delivery delivery) => Channel.SendOpenly(message, delivery);
}
