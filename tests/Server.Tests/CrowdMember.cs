using System.Collections.Concurrent;
using System.Diagnostics;
using Sixfold.Online.Rooms;
using Sixfold.Online.Wire;

namespace Sixfold.Server.Tests;

/// <summary>A player who sends a rising number to the room, and checks that no number of the others is missing.</summary>
/// <param name="interval">Seconds between two numbers.</param>
/// <param name="roomSize">Of the room, if the player is its first.</param>
/// <inheritdoc cref="CrowdLink(int, byte[], OnlineService, string, string, string)" path="/param"/>
internal sealed class CrowdMember(int port, byte[] serverKey, string user, string room, double interval, string from = "127.0.0.1", int roomSize = 6)
    : CrowdLink(port, serverKey, OnlineService.Rooms, user, from)
{
    private readonly ConcurrentDictionary<int, int> heard = new();
    private double nextWord;
    private int calls;

    /// <summary>0 until the player is in the room.</summary>
    public int ActorNumber { get; private set; }

    public int Said { get; private set; }

    /// <summary>Milliseconds that each message of the others took.</summary>
    public List<float> Times { get; } = [];

    /// <summary>Milliseconds. What it has told is forgotten.</summary>
    public float TakeLongest()
    {
        var longest = Times.Count > 0 ? Times.Max() : 0;
        Times.Clear();
        return longest;
    }

    public void Step(double now, bool speaks)
    {
        if (ActorNumber > 0 && speaks && now >= nextWord)
        {
            nextWord = Math.Max(nextWord, now - interval) + interval;
            Send(Writer.Begin((byte)RoomRequest.RaiseEvent).Byte(1).Value(new[] { ++Said, (int)(Stopwatch.GetTimestamp() / (Stopwatch.Frequency / 10_000)) }));
        }

        Step();
    }

    public bool HasHeardAll(CrowdMember other) => heard.GetValueOrDefault(other.ActorNumber) == other.Said;

    /// <returns>True once for each short call that has come.</returns>
    public bool TakeCall() => calls > 0 && calls-- > 0;

    protected override void Begin() =>
        Send(Writer.Begin((byte)RoomRequest.JoinOrCreate).Count(0).String(room).String("").Count(roomSize).Bool(true).Bool(true).Count(0).Count(0));

    protected override void Hear(ReadOnlySpan<byte> message)
    {
        var reader = new WireReader(message);
        switch ((RoomNotice)reader.Byte())
        {
            case RoomNotice.Joined:
                _ = (reader.String(), reader.Count(), reader.Bool(), reader.Bool(), reader.Double());
                ActorNumber = reader.Count();
                break;
            case RoomNotice.JoinFailed:
                Fault ??= "The room is full.";
                break;
            case RoomNotice.Call when message.Length < 100:
                calls++;
                break;
            case RoomNotice.Event:
                var speaker = reader.Count();
                reader.Byte();
                if (reader.Value() is not (int[] and [var word, var time]))
                    break;

                if (heard.TryGetValue(speaker, out var last) && word != last + 1)
                    Fault ??= $"{word} came after {last}.";
                heard[speaker] = word;
                Times.Add(((int)(Stopwatch.GetTimestamp() / (Stopwatch.Frequency / 10_000)) - time) / 10f);
                break;
        }
    }
}
