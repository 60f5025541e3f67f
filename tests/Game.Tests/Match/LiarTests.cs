/*
 * Lets one client of a match send forged or far too many messages, and checks that the others keep
 * their frame times, their records and a common result. In the long test a master, a liar and a
 * latecomer play while the liar works through Lies; Play steps all of them, calls the lie in his
 * turn and notes the longest step of each in slowest. The two short tests turn it round and have
 * the master deny another player his weapons. The helpers that send use the current client and
 * match, so they have to run inside a player's Do or his turn in Play.
 */
using System.Diagnostics;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Players;
using Sixfold.Game.Ui;
using Sixfold.Online.Rooms;
using Xunit.Abstractions;

namespace Sixfold.Game.Tests.Match;

/// <summary>A player with a changed program between two honest ones.</summary>
[Collection(nameof(Alone))]
public sealed class LiarTests(PatientServer server, ITestOutputHelper output) : IClassFixture<PatientServer>
{
    /// <summary>Milliseconds. Alone on a machine it is below 50, but a busy one holds frames up by itself.</summary>
    private const double LongestFrame = 1000;

    /// <summary>As many messages as the server lets through at once.</summary>
    private const int Flood = 600;

    /// <summary>
    /// Actor numbers follow the order of joining, so whoever opens the room is 1, and lists of
    /// players and results are indexed by the number less one. In the tests with two players this
    /// number names the second one, though there the first one lies.
    /// </summary>
    private const int Liar = 2;
    private const int Latecomer = 3;

    /// <summary>
    /// Milliseconds by actor number, so index 0 stays unused. It is cleared before each lie, which
    /// charges a slow step to the lie during which it happened.
    /// </summary>
    private readonly double[] slowest = new double[Latecomer + 1];

    [Fact]
    public void Whoever_lies_harms_only_himself()
    {
        using var game = new MatchGame(server, Latecomer, MatchGame.Seconds(70));
        var (master, liar, latecomer) = (game.Players.First, game.Players.Second, game.Players.All[Latecomer - 1]);
        game.Open("lies");
        game.Join(liar, "lies");
        master.Do(static _ => MatchGame.LoadLevel());
        liar.Do(static _ => MatchGame.LoadLevel());
        // The latecomer hasn't joined yet, and the first condition lets him pass.
        game.Players.Until(static _ => Network.Client.State != ClientState.InRoom || GameModeManager.CurrentGameMode is { playerSpawnState: PlayerSpawnStates.Spawned }, patience: 30);
        // Told before the latecomer joins, with 300,001 as a value made from his number, so the
        // false record is there before he is.
        liar.Do(_ => SendRecord(static data => data[4] = Latecomer * 100_000 + 1));
        game.Join(latecomer, "lies");
        latecomer.Do(static _ => MatchGame.LoadLevel());
        game.Players.Until(static _ => MatchGame.IsFull && MatchGame.Mode.GetOwnerPlayer() is not null, patience: 30);

        game.ListenForResults();
        var (mockery, nobodysKills) = (0, 0);
        foreach (var honest in new[] { master, latecomer })
        {
            honest.Do(_ =>
            {
                // The lie about a killer's numbers sends 666, which tells its notices from those
                // of the fight. The second counter takes kills in which killer and victim are the
                // same object. Both have to stay at zero.
                App.Instance.Subscribe(NotificationType.SetKillerStatTrak, (_, sent) => mockery += sent?.GetData is object[] and [666, ..] ? 1 : 0);
                NamedEvents.Register(NamedEvents.Global, TeamDeathmatchGameMode.KillReported,
                    (SceneObject killer, List<SceneObject> _, SceneObject target, int _, bool _, string _, int _) => nobodysKills += killer == target ? 1 : 0);
            });
        }

        // Steps held up in these first seconds count for nothing, since slowest is cleared before
        // the first lie.
        Play(game, 3, static () => { });
        foreach (var (lie, times, tell) in Lies())
        {
            Array.Clear(slowest);
            // Lives outside the callback, so all repetitions go out in the liar's first frame, and
            // the rest of the 2.5 s shows what they do to the others. The lie gets the numbers
            // from 0 to times - 1.
            var told = 0;
            Play(game, 2.5, () =>
            {
                for (; told < times; told++)
                    tell(told);
            });
            output.WriteLine($"{Math.Max(slowest[1], slowest[Latecomer]),5:0} ms  {lie}");
            Assert.True(Math.Max(slowest[1], slowest[Latecomer]) < LongestFrame, $"{lie} held a frame up for {slowest[1]:0} and {slowest[Latecomer]:0} ms.");
            Assert.True(master.Do(static _ => Network.Client.IsMasterClient), lie);
        }

        Assert.Equal((0, 0), (mockery, nobodysKills));
        // What he sends too fast waits at the server, and his last body with it.
        game.Players.Until(static _ => MatchGame.Mode.GetPlayerGameInfoById(Liar)?.GetPhotonView() is not null);
        foreach (var honest in new[] { master, latecomer })
        {
            honest.Do(static _ =>
            {
                // Counts what was made from a template, without grenades, of which one made for a
                // lie may still be there. Six must remain, however many bots, zombies, effects and
                // bodies the liar has made.
                Assert.Equal(6, World.Current.FindAll<PhotonView>().Count(static view => view.RoomView?.Template is not (null or "" or "Items/Thrown/Grenade")));
                // ChangeBody gave him a body with the latecomer's number. His record must lead to
                // a body that leads back to his record.
                Assert.Equal(Liar, MatchGame.Mode.GetPlayerGameInfoById(Liar)!.GetPhotonView()!.Get<UserInfoTraker>()!.PlayerGameInfo?.id);
                // Asks for not less than 500 because NaN fails every comparison: a tracer at NaN
                // is found this way, as is one a million metres off, while a test for 500 or more
                // would miss the first.
                Assert.DoesNotContain(World.Current.FindAll<Tracer>(), static tracer => !(tracer.Transform.Position.Length() < 500));
            });
        }

        // The fight goes on without lies until both honest players have a result. The liar's own
        // is not waited for.
        for (var start = Stopwatch.GetTimestamp(); game.Results[0] is null || game.Results[Latecomer - 1] is null;)
        {
            Play(game, 0.5, static () => { });
            Assert.True(Stopwatch.GetElapsedTime(start).TotalSeconds < 60);
        }

        var (first, second) = (game.Results[0]!, game.Results[Latecomer - 1]!);
        Assert.Equal(first.Standings, second.Standings);
        Assert.Equal(first.Points, second.Points);
        // The points of a team are the kills of its members: with 5, 3 and 4 kills in team 0, the
        // first number has to be 12. Kills that only a forged record claims would upset the sum.
        Assert.Equal(first.Points, new[] { 0, 1 }.Select(team => first.Standings.Where(one => one.Team == team).Sum(one => one.Kills)));
        Assert.All([1, Latecomer], id => Assert.InRange(first.Standings.Single(one => one.Id == id).Kills, 1, 100));
    }

    [Fact]
    public void No_master_sends_others_out_of_a_running_match_or_takes_their_place_or_weapons()
    {
        using var game = new MatchGame(server, 2, MatchGame.Seconds(600));
        game.Open("false master");
        game.Join(game.Players.Second, "false master");
        // Disarm looks the second player up in the room and needs him there.
        game.Players.Until(static _ => Network.Client.CurrentRoom!.PlayerCount == 2);
        // He tells the newcomer what he takes for that one's weapons.
        game.Players.First.Do(static _ => Disarm());
        foreach (var player in game.Players.All)
            player.Do(static _ => MatchGame.LoadLevel());
        game.Players.Until(static _ => MatchGame.IsFull, speed: 4, patience: 60);
        game.Players.First.Do(static _ =>
        {
            Mode("GameEndRPC");
            Mode("RemoveGameInfoRPC", Liar);
            // A bot's record goes out under the second player's number, and a bot's body with the
            // same number follows. The checks at the end want one record with that number, which
            // still has his own body and weapons.
            var bot = MatchGame.Mode.playerGameInfos.Find(static info => info.IsBot)!.Serialize();
            bot[12] = Liar;
            Mode("SyncGameInfoRPC", bot);
            Network.CreateRoomObject("Characters/Match/Bot", new Vector3(0, 1, 0), Quaternion.Identity, Liar);
            // The others hear it after the lies.
            MatchGame.Mode.TeamPoints = [7, 7];
        });
        // The sevens serve as a mark that the calls before them have arrived. A score that has
        // moved on since then passes as well.
        game.Players.Until(static _ => MatchGame.Mode.TeamPoints is [>= 7, >= 7]);
        // The bot comes to life some frames after it was made.
        for (var i = 0; i < 30; i++)
            game.Players.Step();
        game.Players.Second.Do(static _ =>
        {
            // Fails both on a second record with his number and on none, so it covers the forged
            // record as well as the order to remove his.
            var own = Assert.Single(MatchGame.Mode.playerGameInfos, static info => info.id == Liar);
            Assert.Equal((false, true), (MatchGame.Mode.IsResultTold, own.GetPhotonView() is { IsOwnedByLocalPlayer: true }));
            Assert.Contains(own.idWeaponUpgrades, static id => id > 0);
        });
    }

    [Fact]
    public void No_master_keeps_the_weapons_of_somebody_who_comes_back()
    {
        using var game = new MatchGame(server, 2, MatchGame.Seconds(600));
        game.Open("back");
        game.Players.First.Do(static _ => MatchGame.LoadLevel());
        // The second player joins only afterwards, so for now having no room counts as ready.
        game.Players.Until(static _ => Network.Client.CurrentRoom is null || MatchGame.IsFull, speed: 4, patience: 60);
        game.Join(game.Players.Second, "back");
        game.Players.Until(static _ => Network.Client.CurrentRoom!.PlayerCount == 2);
        game.Players.First.Do(static _ =>
        {
            Disarm();
            // A bot has stood in for him.
            var bot = MatchGame.Mode.playerGameInfos.Find(static info => info.IsBot)!;
            // With his account on it and both lists of weapons empty, the bot's record looks like
            // a place kept for him. When he loads the level, he must have weapons in spite of it.
            bot.playfabId = Network.Client.CurrentRoom!.FindPlayer(Liar)!.PlayFabId;
            bot.FillWeaponsFromObjects([], []);
            MatchGame.Mode.SyncGameInfo(bot);
        });
        game.Players.Second.Do(static _ => MatchGame.LoadLevel());
        game.Players.Until(static _ => MatchGame.IsFull && MatchGame.Mode.GetOwnerPlayer() is not null, speed: 4, patience: 60);
        game.Players.Second.Do(static _ => Assert.Contains(MatchGame.Mode.GetOwnerPlayer()!.idWeaponUpgrades, static id => id > 0));
    }

    /// <summary>The master takes the other player for one without weapons.</summary>
    private static void Disarm() =>
        Network.Client.CurrentRoom!.FindPlayer(Liar)!.Store.Receive(new Dictionary<string, object?> { [RoomCodes.Weapons] = Array.Empty<int>() }, isEcho: false);

    /// <summary>
    /// Each entry has a text for the report, the number of repetitions and the deed, which gets the
    /// count so that it can vary. All run in this order in one match and their effects add up, so a
    /// new entry meets what the earlier ones left behind. The end of the match stands last.
    /// </summary>
    private static IEnumerable<(string Lie, int Times, Action<int> Tell)> Lies()
    {
        yield return ("a record with 2,000 guns", 10, static _ => SendRecord(static data => data[13] = Numbers(2000)));
        yield return ("a record with 8,000 kills", 2, static _ => SendRecord(static data => (data[24], data[25]) = (Numbers(8000), Numbers(8000))));
        // Even and odd repetitions carry different lists, so no record equals the one before it.
        yield return ("other guns in each record", Flood, static time => SendRecord(data => data[13] = time % 2 == 0 ? [12, 21, 27] : new object?[] { 36, 60, 48 }));
        yield return ("a league score that costs the others theirs", 1, static _ => SendRecord(static data => data[41] = -10_000_000));
        // Lays the points out in rows of 70, one metre apart, so that no two are alike: number 75
        // lies at x 5 and z 1.
        yield return ("a shot of 5,000 bullets", 2, static _ => Body("ApplyFireEffectRPC", new Vector3[5000].Select(static (_, i) => new Vector3(i % 70, 1, i / 70)).ToArray(), false, false));
        yield return ("shots without a pause", Flood, static time => Body("ApplyFireEffectRPC", new Vector3[9].Select((_, i) => new Vector3(i, 1, time % 50)).ToArray(), false, false));
        // Takes turns between a point a million metres away and one that is not a number. The
        // check of the tracers at the end looks for both.
        yield return ("shots that never land", 50, static time => Body("ApplyFireEffectRPC", new Vector3[] { new(time % 2 == 0 ? 1e6f : float.NaN, 1, 0) }, false, false));
        yield return ("reloading without a pause", Flood, static _ => Body("ShowHandsRPC", 1));
        yield return ("talk without a pause", Flood, static _ => Mode("SendReactionRPC", Liar, 1, 0, "ids_reaction_message_1"));
        yield return ("explosions without a pause", Flood, static time => Network.Client.CallUrgently(
            World.Current.Find<ManagerFX>()!.View!.RoomView!, "PlayExposionEffectRPC", CallTarget.Others, new Vector3(time % 20, 1, 0), Vector3.UnitY, -Vector3.UnitY));
        yield return ("a killer's numbers", 5, static _ => Mode("SetKillerStatTrakRPC", 666, 0));
        yield return ("a room without room for points", 1, static _ => Network.Client.SetRoomProperties(new Dictionary<string, object?> { ["C2"] = new string('x', 7900) }));
        yield return ("bots of his own", 5, static time => Make("Characters/Match/Bot", time));
        yield return ("zombies of his own", 5, static time => Make("Characters/Match/Zombie", time));
        yield return ("effects of his own", 5, static time => Make("Effects/ManagerFX", time));
        yield return ("bodies of others", 5, static time => Make("Characters/Match/Player", time));
        yield return ("a body with another's name", 1, static _ => ChangeBody(Latecomer));
        yield return ("mates killed by a grenade that only lies there", 100, static time => HitMate(time));
        yield return ("the end of the match", 1, static _ => Mode("GameEndRPC"));
    }

    private static object?[] Numbers(int count) => [.. Enumerable.Range(1, count).Cast<object?>()];

    /// <summary>
    /// Changes the array that Serialize gives and sends it to the others, past the usual
    /// SyncGameInfo. The lies name fields by their index, so they have to be adapted when the order
    /// in Serialize changes.
    /// </summary>
    private static void SendRecord(Action<object?[]> change)
    {
        var data = MatchGame.Mode.GetOwnerPlayer()!.Serialize();
        change(data);
        Network.Client.Call(MatchGame.Mode.View!.RoomView!, "SyncGameInfoRPC", CallTarget.Others, data);
    }

    /// <summary>Things that say they were one of the honest players.</summary>
    private static void Make(string template, int time) => Network.Client.Create(template, Vector3.UnitY, Quaternion.Identity, time % 2 == 0 ? 1 : Latecomer);

    /// <summary>
    /// Destroys his body, creates one with the given player's number and only then sends his
    /// record, since the record needs the id of the new body.
    /// </summary>
    private static void ChangeBody(int name)
    {
        var own = MatchGame.Mode.GetOwnerPlayer()!;
        // A bot that he made before may stand in his record.
        Network.Client.Destroy(World.Current.FindAll<PhotonView>().Find(static view => view is { IsOwnedByLocalPlayer: true, RoomView.Template: "Characters/Match/Player" })!.RoomView!);
        own.photonViewId = Network.Client.Create("Characters/Match/Player", Vector3.UnitY, Quaternion.Identity, name)!.Id;
        MatchGame.Mode.SyncGameInfo(own);
    }

    /// <summary>
    /// Takes a grenade that is in the world, or makes one 30 m up, and names it as the cause of 60
    /// points of damage. The mates take turns: with two of them, repetitions 0, 1 and 2 hit the
    /// first, the second and the first again. There must be at least one, or the remainder has no
    /// divisor.
    /// </summary>
    private static void HitMate(int time)
    {
        var grenade = World.Current.Find<Grenade>()?.View ?? Network.Create("Items/Thrown/Grenade", new Vector3(0, 30, 0), Quaternion.Identity, FightTests.Grenade)!;
        var own = MatchGame.Mode.GetOwnerPlayer()!;
        var mates = MatchGame.Mode.GetTeamMembers(own.team).Where(mate => mate != own).ToArray();
        Network.Client.Call(mates[time % mates.Length].GetPhotonView()!.RoomView!, "DamageRPC", CallTarget.Others, 60f, false, FightTests.Grenade, grenade.ViewID);
    }

    private static void Mode(string method, params object?[] arguments) => Network.Client.Call(MatchGame.Mode.View!.RoomView!, method, CallTarget.Others, arguments);

    /// <summary>
    /// Calls a method on the sender's own figure, so he needs a record with a living view.
    /// </summary>
    private static void Body(string method, params object?[] arguments) =>
        Network.Client.Call(MatchGame.Mode.GetOwnerPlayer()!.GetPhotonView()!.RoomView!, method, CallTarget.Others, arguments);

    /// <summary>The honest players fight, and the liar does in each frame what he likes.</summary>
    private void Play(MatchGame game, double seconds, Action lie)
    {
        var start = Stopwatch.GetTimestamp();
        for (var last = start; Stopwatch.GetElapsedTime(start).TotalSeconds < seconds; Thread.Sleep(8))
        {
            // The world follows the real clock, but by no more than 0.05 s a frame. After a
            // hold-up of a second the game falls behind instead of making one huge step.
            var passed = Math.Min((float)Stopwatch.GetElapsedTime(last).TotalSeconds, 0.05f);
            last = Stopwatch.GetTimestamp();
            game.Players.Together(one =>
            {
                var number = Network.Client.LocalPlayer.ActorNumber;
                if (number == Liar)
                    lie();
                else if (GameModeManager.CurrentGameMode is TeamDeathmatchGameMode)
                    FightTests.Fight();
                // The clock starts after the lie or the fight, so only the step of the world is
                // measured and not the work of sending.
                var begin = Stopwatch.GetTimestamp();
                one.World.Step(passed);
                slowest[number] = Math.Max(slowest[number], Stopwatch.GetElapsedTime(begin).TotalMilliseconds);
            });
        }
    }
}
