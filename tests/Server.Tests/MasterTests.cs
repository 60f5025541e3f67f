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
        using var silent = new RoomPlayer(server, "silent-a").Connect(by: network.Address).Create($"silent {comesBack} {number}", ("TM2", 0));
        using var heir = new RoomPlayer(server, "silent-b").Connect().Join($"silent {comesBack} {number}");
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

        // The old master goes on as a plain member, and ignores calls that were for the master.
        Wait.Until(() => still.Heard.Contains("master 2"), still.Client.Poll);
        Wait.For(0.2, still.Client.Poll);
        Assert.Empty(still.Arguments);
    });

    /// <summary>He talks on, so he isn't silent. Without a team for somebody else the match would never begin.</summary>
    [Theory]
    [InlineData("nothing", 100)]
    [InlineData("a team for himself", 100)]
    [InlineData("loading for ever", 400)]
    [InlineData("loading again and again", 800)]
    public void A_master_who_lets_somebody_wait_gives_way(string lie, int ticks)
    {
        var room = new Waiting();
        if (lie == "a team for himself")
            room.GiveTeam(1);
        room.Pass(ticks, tick =>
        {
            Assert.True(tick > 60 || room.Patient.Master is null);
            if (lie.StartsWith("loading"))
                room.Master.Tell(writer => writer.Begin((byte)RoomRequest.Loading).Bool(lie.EndsWith("ever") || tick % 2 == 0));
        });
        Assert.Equal(2, room.Patient.Master);
    }

    /// <summary>He may have loaded the level and asked for no team.</summary>
    [Fact]
    public void Nobody_takes_an_honest_masters_place_by_waiting()
    {
        var room = new Waiting();
        room.Pass(400, _ =>
        {
            if (room.Master.Reminders == 1)
                room.GiveTeam(2);
        });
        Assert.Equal((1, (int?)null), (room.Master.Reminders, room.Patient.Master));
    }

    /// <summary>A master, and somebody who has loaded the level and has no team.</summary>
    private sealed class Waiting
    {
        private static readonly RoomRules Rules = new GameServerOptions { DataFolder = "" }.RoomRules;
        private readonly RoomHub hub = new(Rules, isOnline: true);

        public Waiting()
        {
            (Master, Patient) = (new Listener(hub, "master"), new Listener(hub, "patient"));
            Master.Tell(static writer => JoinMessages.WriteOptions(writer.Begin((byte)RoomRequest.Create).Count(0), new RoomOptions { Name = "idle" }));
            Patient.Tell(static writer => writer.Begin((byte)RoomRequest.JoinByName).Count(0).String("idle"));
            Patient.Tell(static writer => writer.Begin((byte)RoomRequest.Loading).Bool(false));
        }

        public Listener Master { get; }

        public Listener Patient { get; }

        public void GiveTeam(int actor) =>
            Master.Tell(writer => writer.Begin((byte)RoomRequest.SetRoomProperties).Map(new Dictionary<string, object?> { [$"{Rules.TeamProperty}{actor}"] = 0 }));

        /// <summary>Both say something in each tick of the server, so neither is silent.</summary>
        public void Pass(int ticks, Action<int> act)
        {
            for (var tick = 0; tick < ticks; tick++)
            {
                act(tick);
                foreach (var member in new[] { Master, Patient })
                    member.Tell(static writer => writer.Begin((byte)RoomRequest.Time).Long(0));
                hub.Tick(new CallbackGuard());
            }
        }
    }

    private sealed class Listener(RoomHub hub, string userId) : HubPeer(userId, "1")
    {
        /// <summary>The last who has become master.</summary>
        public int? Master { get; private set; }

        /// <summary>How often he has heard that somebody waits.</summary>
        public int Reminders { get; private set; }

        public void Tell(Func<WireWriter, WireWriter> write) => hub.Receive(this, write(new WireWriter()).Written);

        public override void Send(ReadOnlySpan<byte> message, Delivery delivery, Receipt? receipt) => SendOpenly(message, delivery);

        public override void SendOpenly(ReadOnlySpan<byte> message, Delivery delivery)
        {
            if ((RoomNotice)message[0] == RoomNotice.Master)
                Master = new WireReader(message[1..]).Count();
            Reminders += (RoomNotice)message[0] == RoomNotice.Event ? 1 : 0;
        }
    }
}
