using System.Diagnostics;
using System.Globalization;
using Sixfold.Online.Chat;
using Sixfold.Online.Wire;

namespace Sixfold.Server.Tests;

/// <summary>Somebody in the chat who writes to a friend four times a second, and answers some of what strangers send, as the game does.</summary>
/// <inheritdoc cref="CrowdLink(int, byte[], OnlineService, string, string, string)" path="/param"/>
internal sealed class CrowdTalker(int port, byte[] serverKey, string user, string friend, string channel, string from = "127.0.0.1")
    : CrowdLink(port, serverKey, OnlineService.Chat, user, from)
{
    private const double Interval = 0.25, AnswerInterval = 0.1;

    private double nextLetter, nextAnswer;
    private string? asker;
    private long lastHeard;

    public int LettersHeard { get; private set; }

    public int LinesHeard { get; private set; }

    public int LinesToSay { get; set; }

    /// <summary>Milliseconds for which the friend's next letter has been overdue.</summary>
    public double Lateness => lastHeard == 0 ? 0 : Stopwatch.GetElapsedTime(lastHeard).TotalMilliseconds - 1000 * Interval;

    public void Step(double now)
    {
        if (IsLetIn && now > nextLetter)
        {
            nextLetter = now + Interval;
            Send(Writer.Begin((byte)ChatRequest.SendPrivate).String(friend).String(string.Create(CultureInfo.InvariantCulture, $"{Stopwatch.GetTimestamp()}")));
        }

        if (asker is not null && now > nextAnswer)
        {
            nextAnswer = now + AnswerInterval;
            Send(Writer.Begin((byte)ChatRequest.SendPrivate).String(asker).String("No."));
            asker = null;
        }

        for (; IsLetIn && LinesToSay > 0; LinesToSay--)
            Send(Writer.Begin((byte)ChatRequest.Publish).String(channel).String("A line as people write them."));

        Step();
    }

    protected override void Begin() => Send(Writer.Begin((byte)ChatRequest.Begin).Int(2).Value(null).Long(0)
        .Texts([friend, .. Enumerable.Range(0, 49).Select(number => $"friend {number}")])
        .List([new ChatSubscription(channel, 50, true, 0)], static (item, one) => one.Write(item)));

    protected override void Hear(ReadOnlySpan<byte> message)
    {
        var reader = new WireReader(message);
        var notice = (ChatNotice)reader.Byte();
        if (notice == ChatNotice.Message)
        {
            LinesHeard++;
        }
        else if (notice == ChatNotice.PrivateMessage && reader.String() is var sender && sender != User)
        {
            if (sender != friend)
            {
                asker = sender;
            }
            else if (long.TryParse(reader.String(), CultureInfo.InvariantCulture, out var sent))
            {
                LettersHeard++;
                lastHeard = sent;
            }
        }
    }
}
