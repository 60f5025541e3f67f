using System.Diagnostics;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Parties;
using Sixfold.Game.Tests.Players;
using Sixfold.Online;
using Wait = Sixfold.Server.Tests.Wait;

namespace Sixfold.Game.Tests.Stories;

/// <summary>Friends at home, each with a line of its own to one server, and a clock that lets hours pass.</summary>
internal sealed class PartyStage : IDisposable
{
    /// <summary>Seconds there for each real one, where the machine can follow.</summary>
    private const double Speed = 6;

    /// <summary>A busy machine tells slower stories, not wrong ones.</summary>
    private const double LeastSpeed = 2;

    /// <summary>Seconds after a break by which any program has noticed that it lost the server.</summary>
    private const double Aftermath = 40;

    private static readonly TimeSpan Silence = OnlineClock.LongestSilence;

    private readonly PartyCast cast;
    private readonly TestFolder homes = new();
    private readonly PatientServer server = new();
    private Task restart = Task.CompletedTask;

    public PartyStage(Story story)
    {
        Story = story;
        cast = PartyCast.Of(story);
        OnlineClock.Speed = Speed;
        Wait.For(server.InitializeAsync);
        People = [.. cast.Names.Select(name => new StoryPlayer(name, story, server, Directory.CreateDirectory(Path.Combine(homes.Root, name)).FullName))];
        foreach (var player in People)
            player.Start();
        Until(() => People.All(static player => player.IsThere), 600);
        foreach (var player in People)
            player.Ask(game =>
            {
                foreach (var friend in People.Where(friend => cast.AreFriends(player, friend)))
                    game.Friends.AddFriend(friend.Id, FriendStatus.Confirmed, friend.Name, 0, true);
                return true;
            });
        Pass(2);
        // What greets them would hide the friends from each other for half the story.
        for (var i = 0; i < 9; i++)
        {
            foreach (var player in People)
                if (Array.Find(PartySteps.WaysOn, player.CanPress) is { } way)
                    player.Press(way);
            Pass(1);
        }

        foreach (var party in People.Chunk(People.Count / Math.Max(1, cast.Parties)).Take(cast.Parties))
            Gather(party);
    }

    public Story Story { get; }

    public IReadOnlyList<StoryPlayer> People { get; }

    public bool IsServerThere => restart.IsCompleted;

    public List<Invitation> Invitations { get; } = [];

    public void RestartServer()
    {
        foreach (var player in People)
            player.Disturb();
        restart = Task.Run(() => server.Restart());
    }

    public void Pass(double seconds)
    {
        for (var end = OnlineClock.Timestamp + (long)(seconds * Stopwatch.Frequency); OnlineClock.Timestamp < end;)
        {
            var next = Math.Min(end, OnlineClock.Timestamp + Stopwatch.Frequency / 2);
            Task.WhenAll(People.Select(player => player.Live(next))).GetAwaiter().GetResult();
            foreach (var player in People)
            {
                player.Tend();
                if (player.TakeLostParty() is { } lost && People.FirstOrDefault(other => other != player && !other.IsAsleep && other.PartyId == lost) is { } member)
                    Story.Fail($"{player.Name} has lost his party with {member.Name}, and has done nothing for it.");
            }

            KeepPace();
            if (People.All(static player => !player.IsThere))
                Thread.Sleep(20);
        }
    }

    /// <summary>
    /// Slows the clock down when the machine can't follow: a player who loads a level at this pace would be silent for too long.
    /// </summary>
    private void KeepPace()
    {
        OnlineClock.Speed = Math.Clamp(OnlineClock.Speed * (People.Sum(static player => player.TakeSkipped()) > 0.2 ? 0.7 : 1.1), LeastSpeed, Speed);
        OnlineClock.LongestSilence = People.Any(static player => player.IsSilent) ? OnlineClock.InRealTime(Silence) : Silence;
    }

    /// <summary>Each comes in by the first friend who is there, and one of them leads the party by and by.</summary>
    private void Gather(StoryPlayer[] people)
    {
        for (var count = 1; count < people.Length; count++)
        {
            var guest = people[count];
            var host = people.First(host => cast.AreFriends(host, guest));
            host.Ask(game =>
            {
                App.Instance.Get<IPartyService>()!.Open(guest.Id, guest.Name);
                App.Instance.Get<IPartyService>()!.ShowPage();
                return true;
            });
            Until(() => guest.Ask(static game => Hand.FindQuestion(game.World) is not null), 15);
            guest.SayYes();
            if (!Until(() => people.Take(count + 1).All(player => player.Ask(static game => game.Parties.Current?.MembersCount) == count + 1), 15))
                Story.Fail($"{guest.Name} doesn't get into the party.");
        }

        Pass(2);
        var leader = people[Story.Chance.Next(people.Length)];
        people[0].Ask(game =>
        {
            game.Parties.Current?.TransferOwnershipTo(leader.Id);
            return true;
        });
        Story.Note($"{leader.Name} leads the party of {string.Join(' ', people.Select(static player => player.Name))}. Friends: {(cast.Friendships.Length == 0 ? "all" : cast.Friendships)}.");
    }

    /// <returns>False when it isn't so after all this time.</returns>
    public bool Until(Func<bool> isDone, double seconds)
    {
        for (var start = OnlineClock.Timestamp; !isDone(); Pass(0.5))
            if (OnlineClock.GetElapsedTime(start).TotalSeconds > seconds)
                return false;
        return true;
    }

    /// <summary>Ends the match that the player is in, and looks whether all who are there see the result.</summary>
    public void EndMatch(StoryPlayer master)
    {
        var room = master.Ask(static _ => Network.Client.CurrentRoom?.Name);
        // A player who has lost the server fights on alone, and the others may be in the same room without him.
        var isAlone = master.Ask(static _ => Network.Client.OfflineMode);
        var there = People.Where(player => player == master || (!isAlone && player is { IsThere: true, Line.IsBroken: false }
            && player.Ask(game => IsFighting && !Network.Client.OfflineMode && Network.Client.CurrentRoom?.Name == room))).ToArray();
        master.Ask(static _ => ((TeamDeathmatchGameMode)GameModeManager.CurrentGameMode!).GameTimeLeft = 1);
        var isSeen = Until(() => there.All(HasAnswer), 15);
        if (!isSeen && IsServerThere)
            Story.Fail($"The match {room} is over, and not all who were there have a result: {string.Join(' ', there.Select(player => $"{player.Name} {HasAnswer(player)}"))}");

        // Who had lost the server without noticing drops out of the match instead, and reads so.
        bool HasAnswer(StoryPlayer player) => player.Results.Contains(room!) || (player.LostMatch == room && OnlineClock.GetElapsedTime(player.LastTrouble).TotalSeconds < Aftermath);
    }

    /// <summary>In the game that asks: the player has a character in a match whose clock runs.</summary>
    public static bool IsFighting => GameModeManager.CurrentGameMode is TeamDeathmatchGameMode { IsClockRunning: true, IsResultTold: false } mode && mode.GetOwnerPlayer() is not null;

    /// <summary>In the game that asks: the player's fight against zombies, until it is lost.</summary>
    public static ZombieGameMode? Zombies => GameModeManager.CurrentGameMode as ZombieGameMode is { IsClockRunning: true, IsResultTold: false } fight ? fight : null;

    public void Dispose()
    {
        Task.WhenAll(People.Select(static player => Task.Run(player.Dispose))).GetAwaiter().GetResult();
        restart.GetAwaiter().GetResult();
        Wait.For(server.DisposeAsync);
        homes.Dispose();
        (OnlineClock.Speed, OnlineClock.LongestSilence) = (1, Silence);
    }
}
