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

    /// <summary>He talks on, so he isn't silent. Without a place for somebody else the match would never begin.</summary>
    [Theory]
    [InlineData("nothing")]
    [InlineData("a team for himself")]
    [InlineData("a team, but no match")]
    [InlineData("loading for ever")]
    [InlineData("loading again and again")]
    public void A_master_who_lets_somebody_wait_gives_way(string lie)
    {
        var room = new Waiting(Waiting.Loads);
        if (lie.StartsWith("a team"))
            room.GiveTeam(lie.EndsWith("himself") ? 1 : 2);
        room.Pass(40, tick =>
        {
            // All may take their time to load the level.
            Assert.True(tick > 30 || room.Patient.Master is null);
            if (lie.StartsWith("loading"))
                room.Master.Tell(writer => writer.Begin((byte)RoomRequest.Loading).Bool(lie.EndsWith("ever") || tick % 2 == 0));
        });
        Assert.Equal(2, room.Patient.Master);
    }

    /// <summary>Whoever came before the last one hasn't seen to it either.</summary>
    [Fact]
    public void A_master_who_never_begins_gives_way_to_whoever_came_last()
    {
        var room = new Waiting(Waiting.Waits);
        room.Enter("last");
        room.Pass(8, _ => Assert.Null(room.Patient.Master));
        Assert.True(room.IsFound);
        room.Pass(4, static _ => { });
        Assert.Equal(3, room.Patient.Master);
        Assert.False(room.IsFound);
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

    /// <summary>The master serves each of them soon, but somebody always waits.</summary>
    [Fact]
    public void Nobody_takes_an_honest_masters_place_by_turns()
    {
        var room = new Waiting();
        var last = room.Patient;
        for (var actor = 2; actor < 40; actor++)
        {
            var next = room.Enter($"guest {actor % 2}");
            room.GiveTeam(actor);
            room.Pass(6, static _ => { });
            room.Leave(last);
            last = next;
            room.Pass(6, static _ => { });
        }

        Assert.Equal(1, room.AskMaster());
    }

    /// <summary>Both have a team, which makes each the other's heir.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Masters_who_let_somebody_wait_do_not_pass_the_post_to_each_other(bool comeAndGo)
    {
        var room = new Waiting();
        var friend = room.Enter("master's friend");
        room.GiveTeam(1);
        room.GiveTeam(3);
        room.Pass(comeAndGo ? 40 : 160, static _ => { });
        if (comeAndGo)
        {
            room.Leave(room.Master);
            room.Enter(room.Master.UserId);
            room.GiveTeam(4, by: friend);
            room.Pass(40, static _ => { });
            room.Leave(friend);
        }

        Assert.Equal(2, room.AskMaster());
    }

    /// <summary>His line was gone once, while somebody waited. Now he alone of the two knows the match.</summary>
    [Fact]
    public void Who_once_let_somebody_wait_comes_before_a_newcomer()
    {
        var room = new Waiting();
        room.GiveTeam(1);
        room.Pass(40, static _ => { });
        room.Leave(room.Master);
        room.GiveTeam(2, by: room.Patient);
        room.Enter(room.Master.UserId);
        room.GiveTeam(3, by: room.Patient);
        room.Enter("newcomer");
        room.Leave(room.Patient);
        Assert.Equal(3, room.AskMaster());
    }

    /// <summary>A master, and somebody who has loaded the level and has no team.</summary>
    private sealed class Waiting
    {
        public const int Waits = 0;
        public const int Loads = 1;
        private const int Runs = 2;

        private static readonly RoomRules Rules = new GameServerOptions { DataFolder = "" }.RoomRules;
        private readonly RoomHub hub = new(Rules, isOnline: true);
        private readonly List<Listener> members = [];

        private static MatchRules Match => Rules.Match!;

        /// <param name="step">How far the match is.</param>
        public Waiting(int step = Runs)
        {
            Master = new Listener(hub, "master");
            var properties = Match.FixedProperties.Append(Match.StateProperty).Append(Match.ClosedProperty).ToDictionary(static key => key, static _ => (object?)Match.States[Waits]);
            Master.Tell(writer => JoinMessages.WriteOptions(writer.Begin((byte)RoomRequest.Create).Count(0), new RoomOptions { Name = "idle", Properties = properties, LobbyProperties = [Match.ClosedProperty] }));
            for (var next = Loads; next <= step; next++)
                Set(Master, Match.StateProperty, Match.States[next]);
            if (step == Runs)
                Set(Master, Match.StartProperty, 1f);
            members.Add(Master);
            Patient = Enter("patient");
        }

        public Listener Master { get; }

        public Listener Patient { get; }

        /// <summary>He has loaded the level at once.</summary>
        public Listener Enter(string userId)
        {
            var member = new Listener(hub, userId);
            member.Tell(static writer => writer.Begin((byte)RoomRequest.JoinByName).Count(0).String("idle"));
            member.Tell(static writer => writer.Begin((byte)RoomRequest.Loading).Bool(false));
            members.Add(member);
            return member;
        }

        /// <summary>Whether somebody who searches would come here.</summary>
        public bool IsFound
        {
            get
            {
                var seeker = new Listener(hub, "seeker");
                seeker.Tell(static writer => writer.Begin((byte)RoomRequest.JoinRandom).Count(0).String(new RoomOptions().Lobby).Count(0).String($"{Match.ClosedProperty} = 0"));
                var isFound = seeker.Seat is not null;
                hub.Leave(seeker, onPurpose: true);
                return isFound;
            }
        }

        public void Leave(Listener member)
        {
            members.Remove(member);
            hub.Leave(member, onPurpose: true);
        }

        public int? AskMaster()
        {
            members[0].Tell(static writer => writer.Begin((byte)RoomRequest.AskMaster));
            return members[0].Master;
        }

        public void GiveTeam(int actor, Listener? by = null) => Set(by ?? Master, $"{Rules.TeamProperty}{actor}", 0);

        /// <summary>All say something in each tick of the server, so nobody is silent.</summary>
        public void Pass(int ticks, Action<int> act)
        {
            for (var tick = 0; tick < ticks; tick++)
            {
                act(tick);
                foreach (var member in members)
                    member.Tell(static writer => writer.Begin((byte)RoomRequest.Time).Long(0));
                hub.Tick(new CallbackGuard());
            }
        }

        private static void Set(Listener master, string key, object value) =>
            master.Tell(writer => writer.Begin((byte)RoomRequest.SetRoomProperties).Map(new Dictionary<string, object?> { [key] = value }));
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
