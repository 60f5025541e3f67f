using System.Diagnostics;
using System.Net;
using LiteNetLib;
using Sixfold.Online.Links;
using Sixfold.Online.Wire;

namespace Sixfold.Server;

/// <summary>One connected client of one service. Until it has proven who it is, no hub knows of it.</summary>
internal sealed class UdpSession(NetPeer peer, IPAddress home, Hello hello, SecureChannel channel, IHub hub, AddressShare share)
    : HubPeer(hello.UserId, hello.AppVersion)
{
    /// <summary>Bytes to each receiver up to which an answer costs nothing: it is hardly more than the packet that brings it.</summary>
    private const int ShortAnswer = 300;

    /// <summary>For messages whose arrival nobody else asks about.</summary>
    private readonly Receipt unread = new();

    private readonly long start = Stopwatch.GetTimestamp();

    /// <summary>What the hub would send because of the last message. Weighing that may take long, so it isn't done anew while the message waits.</summary>
    private (int Messages, long Bytes) price;
    private bool isPaid;

    /// <summary>Packets that have to be confirmed, and those that are.</summary>
    private int sent;
    private int confirmed;

    /// <summary>How many were confirmed at the last look, and how many have to be before the client counts as hearing.</summary>
    private int seen;
    private int due;

    public NetPeer Peer { get; } = peer;

    /// <inheritdoc cref="AddressMeter.HomeOf(IPAddress)"/>
    public override IPAddress Home { get; } = home;

    public Hello Hello { get; } = hello;

    public IHub Hub { get; } = hub;

    /// <summary>A player has one connection to each service.</summary>
    public (OnlineService Service, string UserId) Key => (Hello.Service, UserId);

    public SecureChannel Channel { get; } = channel;

    /// <summary>The client has sent a message with the right keys, so it has the token of its player.</summary>
    public bool IsProven { get; set; }

    public bool IsGone { get; set; }

    /// <inheritdoc cref="Expel"/>
    public bool IsExpelled { get; private set; }

    public TimeSpan Age => Stopwatch.GetElapsedTime(start);

    /// <summary>
    /// The limits are several times what the busiest honest client sends a second. In a room that is the master with all bots: 130 messages
    /// and 4 kilobytes, and as many messages at once when the match begins. Three clients at the limit still fit through a connection with
    /// a quarter of a second there and back. In voice, somebody may talk without a pause. In the chat, the owner of a party tells everyone
    /// what each member does, and fifty friends are told that a player has come.
    /// </summary>
    public Intake Intake { get; } = hello.Service switch
    {
        OnlineService.Chat => new Intake(messages: 40, bytes: 64 * 1024, burst: 30, patience: 0),
        OnlineService.Voice => new Intake(messages: 200, bytes: 24 * 1024, burst: 3, patience: 0),
        _ => new Intake(messages: 300, bytes: 64 * 1024, burst: 2, patience: 8),
    };

    /// <summary>A message that the hub wants to get a moment later, before all that <see cref="Intake"/> holds back meanwhile.</summary>
    public byte[]? Postponed { get; private set; }

    /// <summary>The client that has waited longest comes first.</summary>
    public long PostponedSince { get; private set; }

    public override TimeSpan Silence => TimeSpan.FromMilliseconds(Peer.TimeSinceLastPacket);

    public override bool IsAnswering => Intake.IsAnswer;

    public override void Expel() => IsExpelled = true;

    public override void OweAnswer() => Intake.Owe();

    public override bool Affords(int messages, long bytes)
    {
        price = (messages, bytes);
        return isPaid || Pay();
    }

    /// <summary>Passes a message to the hub, now or as soon as the hub takes it.</summary>
    public void Tell(ReadOnlySpan<byte> message, Delivery delivery)
    {
        if (!Hub.Receive(this, message) && delivery != Delivery.Fleeting)
            Postpone(message.ToArray());
    }

    /// <returns>False while the message still has to wait.</returns>
    public bool TellPostponed()
    {
        if (Postponed is not { } message)
            return true;

        isPaid = Pay();
        if (isPaid && Hub.Receive(this, message))
            Postpone(null);

        isPaid = false;
        return Postponed is null;
    }

    public override void Send(ReadOnlySpan<byte> message, Delivery delivery = Delivery.Ordered, Receipt? receipt = null) =>
        Channel.Send(message, delivery, Watch(message.Length, delivery, receipt));

    public override void SendOpenly(ReadOnlySpan<byte> message, Delivery delivery) => Channel.SendOpenly(message, delivery, Watch(message.Length, delivery, null));

    /// <summary>One of the packets has arrived.</summary>
    public void Confirm() => Interlocked.Increment(ref confirmed);

    /// <summary>
    /// A client that shows signs of life but doesn't confirm what is on its way would be sent the same again and again, which fills the server's line
    /// and memory. One that is gone gives no sign of life.
    /// </summary>
    /// <param name="passed">Milliseconds since the last call.</param>
    /// <returns>
    /// For how many milliseconds it has been deaf. Time in which something arrives, as on a slow line, counts for less, but it does: or a client could
    /// leave out most of what it is sent.
    /// </returns>
    public int CountDeafTime(int passed)
    {
        var pace = Channel.Pace;
        var arrived = Volatile.Read(ref confirmed);
        if (arrived - due >= 0)
        {
            pace.DeafTime = 0;
            due = arrived + Math.Min(Volatile.Read(ref sent) - arrived, NetConstants.DefaultWindowSize);
        }
        else if (!Channel.IsFull)
        {
            // Otherwise the server itself may have refused the receipts.
            pace.DeafTime += arrived == seen ? passed : passed / 4;
        }

        seen = arrived;
        return pace.DeafTime;
    }

    /// <summary>Short answers that other clients have made necessary aren't counted against this one.</summary>
    private bool Pay() => (IsAnswering && price.Bytes <= (long)ShortAnswer * price.Messages) || share.Take(Home, Key, price.Messages, price.Bytes);

    /// <summary>Each part of a long message counts: who confirms only its end would be sent the rest without end.</summary>
    private Receipt? Watch(int length, Delivery delivery, Receipt? receipt)
    {
        if (delivery == Delivery.Fleeting)
            return receipt;

        Interlocked.Add(ref sent, MessageParts.CountOf(length));
        return receipt ?? unread;
    }

    private void Postpone(byte[]? message)
    {
        Postponed = message;
        PostponedSince = Stopwatch.GetTimestamp();
        Intake.IsClosed = message is not null;
        Channel.IsFull = Intake.IsFull;
    }
}
