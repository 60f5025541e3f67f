using System.Diagnostics;
using System.Numerics;
using Sixfold.Online;
using Sixfold.Online.Links;
using Sixfold.Online.Rooms;
using Sixfold.Online.Wire;

namespace Sixfold.Server.Tests;

/// <summary>
/// A room always has a master, and calls to the master are run once. On a busy machine any client may fall silent or stand still for a
/// moment, and would be replaced too early.
/// </summary>
[Collection(nameof(Alone))]
public sealed class MasterTests(TestServer server) : IClassFixture<TestServer>
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_master_who_falls_silent_gives_way_and_his_heir_gets_what_he_missed(bool comesBack) => Alone.Measure(number =>
    {
        using var network = new BadNetwork(server.Server.Address.Port);
        using var silent = new RoomPlayer(server, "silent-a").Connect(by: network.Address).Create($"silent {comesBack} {number}");
        using var heir = new RoomPlayer(server, "silent-b").Connect().Join($"silent {comesBack} {number}");
        silent.Client.SetRoomProperties(new Dictionary<string, object?> { ["TM2"] = 0 });
        using var third = new RoomPlayer(server, "silent-c").Connect().Join($"silent {comesBack} {number}");
        var bot = silent.Client.CreateRoomObject("bot", Vector3.Zero, Quaternion.Identity)!;
        Wait.Until(() => heir.Items.Count == 1 && third.Items.Count == 1, PollAll);
        Say(0);
        Wait.Until(() => silent.Arguments.Count == 1, PollAll);

        // The server hears that it has arrived.
        Wait.For(0.2, PollAll);

        network.IsCut = true;
        var start = Stopwatch.GetTimestamp();
        for (var call = 1; call < 10; call++)
        {
            Say(call);
            Wait.For(0.05, PollAll);
        }

        Wait.Until(() => heir.Client.IsMasterClient && heir.Arguments.Count == 9, PollAll, seconds: 3);
        Assert.True(Stopwatch.GetElapsedTime(start).TotalSeconds > 0.9);
        Assert.Equal(3, heir.Client.CurrentRoom!.PlayerCount);
        if (comesBack)
        {
            network.IsCut = false;
            Wait.Until(() => silent.Heard.Contains("master 2"), PollAll);
            Say(10);
            Wait.Until(() => heir.Arguments.Count == 10, PollAll);
        }

        Assert.Equal(Enumerable.Range(1, heir.Arguments.Count), heir.Arguments.Select(call => (int)call[0]!));
        Assert.Single(silent.Arguments);

        void Say(int number) => third.Client.Call(third.Client.FindView(bot.Id)!, "Score", CallTarget.Master, number);

        void PollAll()
        {
            silent.Client.Poll();
            heir.Client.Poll();
            third.Client.Poll();
        }
    });

    /// <summary>The master's program and connection live on while its game stands still.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_master_whose_game_stands_still_gives_way_unless_he_loads_a_level(bool isLoading) => Alone.Measure(number =>
    {
        using var still = new RoomPlayer(server, "still-a").Connect().Create($"still {isLoading} {number}");
        using var heir = new RoomPlayer(server, "still-b").Connect().Join($"still {isLoading} {number}");
        Wait.Until(() => still.Client.CurrentRoom!.PlayerCount == 2, still.Client.Poll);

        // The master's last message before its game stands still.
        var start = Stopwatch.GetTimestamp();
        var bot = still.Client.CreateRoomObject("bot", Vector3.Zero, Quaternion.Identity)!;
        Wait.Until(() => heir.Items.Count == 1, heir.Client.Poll);
        if (isLoading)
        {
            still.Client.IsMessageQueueRunning = false;
            Wait.For(4, heir.Client.Poll);
            Assert.False(heir.Client.IsMasterClient);
            return;
        }

        heir.Client.Call(heir.Client.FindView(bot.Id)!, "Score", CallTarget.Master, 1);
        Wait.Until(() => heir.Client.IsMasterClient, heir.Client.Poll);
        Assert.True(Stopwatch.GetElapsedTime(start).TotalSeconds > 2.5);

        // The old master hasn't heard of it, and yet his own calls reach the new one.
        still.Client.Call(bot, "Score", CallTarget.Master, 2);
        Wait.Until(() => heir.Arguments.Count == 1, heir.Client.Poll);

        // He goes on as a plain member, and ignores calls that were for the master.
        Wait.Until(() => still.Heard.Contains("master 2"), still.Client.Poll);
        Wait.For(0.2, still.Client.Poll);
        Assert.Empty(still.Arguments);
    });

    /// <summary>
    /// His line is there, so he isn't silent. Who has the level himself can't lose the match to somebody who pretends to wait for him, and who came
    /// too late to know the others can't go on with it.
    /// </summary>
    [Theory]
    [InlineData(true, true, 2)]
    [InlineData(false, true, null)]
    [InlineData(false, false, 2)]
    [InlineData(false, false, null, true)]
    public void A_master_who_loads_or_stands_still_for_long_gives_way_to_who_waits_in_the_level(bool isLoading, bool isRunning, int? next, bool isLate = false)
    {
        var hub = new RoomHub(new GameServerOptions { DataFolder = "" }.RoomRules, isOnline: true);
        var master = new Listener(hub, "master");
        var patient = new Listener(hub, "patient");
        master.Tell(static writer => JoinMessages.WriteOptions(writer.Begin((byte)RoomRequest.Create).Count(0), new RoomOptions { Name = "slow" }));
        if (isLate)
            TakeTeam();
        patient.Tell(static writer => writer.Begin((byte)RoomRequest.JoinByName).Count(0).String("slow"));
        patient.Tell(static writer => writer.Begin((byte)RoomRequest.Loading).Bool(false));
        master.Tell(writer => writer.Begin((byte)RoomRequest.Loading).Bool(isLoading));
        if (!isLoading)
            TakeTeam();
        Pass(20);
        Assert.Null(patient.Master);
        Pass(next is null ? 400 : 20);
        Assert.Equal(next, patient.Master);

        void TakeTeam() => master.Tell(static writer => writer.Begin((byte)RoomRequest.SetRoomProperties).Map(new Dictionary<string, object?> { ["TM1"] = 0 }));

        void Pass(int ticks)
        {
            for (; ticks > 0; ticks--)
            {
                foreach (var member in (Listener[])(isRunning ? [master, patient] : [patient]))
                    member.Tell(static writer => writer.Begin((byte)RoomRequest.Time).Long(0));
                hub.Tick(new CallbackGuard());
            }
        }
    }

    private sealed class Listener(RoomHub hub, string userId) : HubPeer(userId, "1")
    {
        /// <summary>The last who has become master.</summary>
        public int? Master { get; private set; }

        public void Tell(Func<WireWriter, WireWriter> write) => hub.Receive(this, write(new WireWriter()).Written);

        public override void Send(ReadOnlySpan<byte> message, Delivery delivery, Receipt? receipt) => SendOpenly(message, delivery);

        public override void SendOpenly(ReadOnlySpan<byte> message, Delivery delivery)
        {
            if ((RoomNotice)message[0] == RoomNotice.Master)
                Master = new WireReader(message[1..]).Count();
        }
    }
}
