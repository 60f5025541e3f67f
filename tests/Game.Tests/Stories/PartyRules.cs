using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Parties;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Stories;

/// <summary>What must hold for friends whatever has happened, once it was calm for a while.</summary>
internal static class PartyRules
{
    private const double Calm = 25;

    private static readonly string[] WaysHome = ["Ok", "ToLobby", "ToLobbyMeanwhile", "LobbyTab/Press", "ZombieRewardScreen/Leave", .. PartySteps.WaysOn.Except(["Resume"])];

    public static void Judge(PartyStage stage, Story story)
    {
        stage.Until(() => stage.IsServerThere && stage.People.All(static player => !player.IsThere || (!player.Line.IsBroken && !player.IsAsleep)), 220);
        stage.Pass(Calm);
        JudgeParties(stage, "After a while of calm");
        JudgePages(stage, "After a while of calm");
        foreach (var player in stage.People)
            JudgeWayBack(stage, player);
        GoHome(stage);
        JudgeParties(stage, "In the lobby again");
        JudgePages(stage, "In the lobby again");
        JudgeTalk(stage);
        JudgeNews(stage);
        // The reward may lie over the way to the next match.
        GoHome(stage);
        AskForLastMatches(stage);
        PlayAgain(stage);
        foreach (var player in stage.People.Where(static player => player.IsThere))
        {
            var matches = player.Ask(static game => game.User.totalGamePlayCount) - StoryPlayer.FirstMatches;
            if (matches != player.Results.Count)
                story.Fail($"{player.Name} has read {player.Results.Count} results, and his profile counts {matches} matches.");
        }

        StartAgain(stage);
    }

    /// <summary>Each program is killed and started once more, which compares what the player had with what is still there.</summary>
    private static void StartAgain(PartyStage stage)
    {
        var killed = stage.People.Where(static player => player.IsThere).ToArray();
        foreach (var player in killed)
            player.Kill();
        stage.Until(() => killed.All(static player => player.IsAway), 60);
        foreach (var player in killed)
            player.Start();
        if (!stage.Until(() => killed.All(static player => player.IsThere), 300))
            stage.Story.Fail($"Not everybody could start again: {string.Join(' ', killed.Where(static player => !player.IsThere).Select(static player => player.Name))}");
    }

    /// <summary>What this player's program knows of the party; null without one that has other members.</summary>
    private static Belief? Believe(StoryPlayer player) => player.Ask(static game => game.Parties.Current is { IsShared: true } party
        ? new Belief(party.LobbyID[^6..], party.LobbyOwner, string.Join(' ', party.GetLobbyMembers().Select(static member => member.UserId).Order(StringComparer.Ordinal)), party.MapType,
            party.StartGameTime > 0 ? "plays" : party.WaitPlayersInRoom ? "starts" : "waits",
            GameModeManager.CurrentGameMode is { IsResultTold: true } || (PartyStage.IsFighting ? IsElsewhere(party) : App.Instance.Get<INetService>()!.HasWayBack))
        : null);

    /// <summary>The player has followed somebody else into a match, while the party's owner waits or plays another one.</summary>
    private static bool IsElsewhere(TeamLobby party) =>
        !party.IsOwner && Network.Client.CurrentRoom?.Players.Any(player => player.PlayFabId == party.LobbyOwner) == false;

    private static void JudgeParties(PartyStage stage, string when)
    {
        foreach (var player in stage.People)
        {
            if (Believe(player) is not { } own)
                continue;
            foreach (var other in stage.People.Where(other => other.Id.Length > 0 && own.Members.Contains(other.Id, StringComparison.Ordinal) && Believe(other)?.AgreesWith(own) != true))
                stage.Story.Fail(Named(stage, $"{when} {player.Name} believes in {own}, {other.Name} {(other.IsThere ? $"in {Believe(other)?.ToString() ?? "none"}" : "isn't even there")}."));
        }
    }

    /// <summary>Nobody loses his party without having done anything for it, and its page shows all members the same.</summary>
    private static void JudgePages(PartyStage stage, string when)
    {
        foreach (var player in stage.People.Where(static player => player.IsThere))
        {
            if (player.Belongs is { } party && player.PartyId != party && stage.People.FirstOrDefault(other => other != player && other.PartyId == party && Believe(other) is not null) is { } member)
                stage.Story.Fail($"{when} {player.Name} isn't in the party with {member.Name} any more, and has done nothing for it.");
            if (ReadPage(player) is not { } page)
                continue;
            foreach (var other in stage.People.Where(other => other != player && other.PartyId == player.PartyId))
            {
                if (ReadPage(other) is { } another && another != page)
                    stage.Story.Fail(Named(stage, $"{when} {player.Name} sees {page}, and {other.Name} {another}."));
                var look = other.Ask(static game => $"{game.Data.PlayerName}, picture {game.Data.PlayerAvatarID}");
                if (player.Ask(game => game.Parties.Current?.GetLobbyMember(other.Id) is { } seen ? $"{seen.UserName}, picture {seen.AvatarId}" : null) is { } shown && shown != look)
                    stage.Story.Fail($"{when} {player.Name} sees {shown} in his party, who is {look}.");
            }
        }
    }

    /// <summary>Null while a match starts or runs.</summary>
    private static string? ReadPage(StoryPlayer player) => Believe(player) is not { IsBetween: false, State: "waits" } ? null : player.Ask(static game => game.Parties.Current is { } party
        ? $"a{(party.IsPrivate ? " closed" : "n open")} match of {string.Join(" against ", Enumerable.Range(0, 2).Select(team => string.Join(' ', party.GetTeamMembers(team).Select(static member => $"{member.UserId} ({member.SelectedTeam}, {member.ForcedTeam}, {member.Status})"))))}"
        : null);

    /// <summary>What one member says, all others read.</summary>
    private static void JudgeTalk(PartyStage stage)
    {
        var speakers = stage.People.Where(static player => player.IsThere && Believe(player) is not null).ToArray();
        foreach (var player in speakers)
            player.Say($"{player.Name} greets all");
        stage.Pass(3);
        foreach (var player in speakers)
            foreach (var deaf in speakers.Where(other => other.PartyId == player.PartyId && !other.Heard.Contains($"{player.Name} greets all")))
                stage.Story.Fail($"{deaf.Name} doesn't hear {player.Name} in their party.");
    }

    private static string Named(PartyStage stage, string text) =>
        stage.People.Aggregate(text, static (text, player) => player.Id.Length == 0 ? text : text.Replace(player.Id, player.Name, StringComparison.Ordinal));

    private static void JudgeNews(PartyStage stage)
    {
        stage.Until(() => !stage.People.Any(static player => player is { IsThere: true, HasUnseenReward: true }), 8);
        foreach (var player in stage.People.Where(static player => player is { IsThere: true, HasUnseenReward: true }))
            stage.Story.Fail($"{player.Name} never saw the day's reward. {Describe(player)}");
        foreach (var (from, to, members, time) in stage.Invitations)
        {
            // An invitation ends when its sender goes away, and one to an absent friend travels another way.
            if (!from.IsThere || !to.IsThere || Math.Max(from.LastTrouble, to.LastTrouble) > time - 20 * System.Diagnostics.Stopwatch.Frequency)
                continue;
            var isAnswered = to.Read.Exists(read => read.Time > time && read.Text.Contains(from.Name)) || from.Read.Exists(read => read.Time > time && read.Text.Contains(to.Name))
                // Who was just called into the same party by somebody else isn't asked twice.
                || to.Read.Exists(read => read.Time > time - 20 * System.Diagnostics.Stopwatch.Frequency && members.Any(member => read.Text.StartsWith(member.Name, StringComparison.Ordinal) && read.Text.Contains(" invites")))
                // Each has invited the other, and the leader of one's party refuses in his own name.
                || from.Read.Concat(to.Read).Any(read => read.Time > time && read.Time < time + 12 * System.Diagnostics.Stopwatch.Frequency && read.Text.Contains("can’t take you into the party"))
                || Believe(from)?.Members.Contains(to.Id, StringComparison.Ordinal) == true;
            if (!isAnswered)
                stage.Story.Fail($"{from.Name} invited {to.Name}, and neither has read anything of it.");
        }
    }

    /// <summary>
    /// A player who dropped out of a match that still runs, or whose party plays on, presses Play and gets there, or is told why not.
    /// </summary>
    private static void JudgeWayBack(PartyStage stage, StoryPlayer player)
    {
        if (!player.IsThere || player.Ask(static _ => PartyStage.IsFighting))
            return;
        var party = Believe(player)?.Members;
        var friend = stage.People.FirstOrDefault(friend => friend != player && RunningMatch(friend) is { } match
            && (party is null ? match == player.LostMatch
                : party.Contains(friend.Id, StringComparison.Ordinal) && (match == player.LostMatch || Believe(friend) is { IsBetween: false, State: "plays" })));
        if (friend is null)
            return;
        ClearWayToPlay(stage, player);
        // Play looks for this one first, also when the party has begun another without him.
        var (read, lost) = (player.Read.Count, player.LostMatch);
        stage.Story.Note($"{player.Name} presses Play, as {friend.Name} plays on.");
        for (var presses = 0; presses < 3 && RunningMatch(friend) is not null && RunningMatch(player) is null; presses++)
        {
            var before = player.Read.Count;
            player.Press("LobbyScreen/Play");
            stage.Until(() => RunningMatch(player) is not null || player.Read.Skip(before).Any(static told => told.IsReason), 40);
            if (player.Ask(static _ => !PartyStage.IsFighting))
                ClearWayToPlay(stage, player);
        }

        // A match takes no newcomers in its last moments.
        if (RunningMatch(friend) is { } room && (RunningMatch(player) is not { } reached || (reached != room && reached != lost))
            && (room == lost || friend.Ask(static _ => GameModeManager.CurrentGameMode!.GameTimeLeft > GameSettings.Instance.CloseRoomTime)))
            stage.Story.Fail($"{player.Name} can't get back to {friend.Name}, who plays on for {friend.Ask(static _ => GameModeManager.CurrentGameMode?.GameTimeLeft)} s, and reads {string.Join(" / ", player.Read.Skip(read).Select(static told => told.Text))}. {Describe(player)}");
    }

    /// <summary>The room in which the player fights, if the match still lasts for some time. One who has lost the server fights there alone.</summary>
    private static string? RunningMatch(StoryPlayer player) => player.Ask(static _ =>
        PartyStage.IsFighting && !Network.Client.OfflineMode && ((TeamDeathmatchGameMode)GameModeManager.CurrentGameMode!).GameTimeLeft > 20 ? Network.Client.CurrentRoom?.Name : null);

    private static bool IsHome(StoryPlayer player) => player.CanPress("LobbyScreen/Play") || player.CanPress("CancelSearch");

    /// <summary>Every player finds a way to the lobby from any screen.</summary>
    private static void GoHome(PartyStage stage)
    {
        for (var tries = 0; tries < 15 && stage.People.Any(IsLost); tries++)
        {
            // A search that begins by itself after a match would lead into the next one.
            foreach (var player in stage.People.Where(static player => !IsLost(player)))
                player.Press("CancelSearch");
            foreach (var player in stage.People.Where(IsLost))
                TakeWay(stage, player, isStuck: tries % 4 == 3);
            stage.Pass(3);
        }

        foreach (var player in stage.People.Where(IsLost))
            stage.Story.Fail($"{player.Name} finds no way to the lobby. {Describe(player)}");
    }

    /// <summary>The player closes whatever has come up before the lobby's buttons, such as an offer.</summary>
    private static void ClearWayToPlay(PartyStage stage, StoryPlayer player)
    {
        for (var tries = 0; tries < 10 && !player.CanPress("LobbyScreen/Play"); tries++)
        {
            TakeWay(stage, player, isStuck: tries % 4 == 3);
            stage.Pass(2);
        }
    }

    private static bool IsLost(StoryPlayer player) => player.IsThere && !IsHome(player);

    /// <param name="isStuck">Escape helps him out. Struck too early it would close what he is just about to see.</param>
    private static void TakeWay(PartyStage stage, StoryPlayer player, bool isStuck)
    {
        // While the next scene loads, it may still fade out behind the loading screen.
        if (player.Ask(static _ => !SceneIds.IsInLobby && App.Instance.Get<IDialogsService>()!.IsAnyOpen(static view => view.ViewName == ViewName.TeamLobbyScreen)))
            stage.Story.Fail($"{player.Name} sees the party's page over {player.Ask(static game => game.World.ActiveScene.Name)}.");
        if (player.Ask(static _ => PartyStage.Zombies is not null))
            player.LoseToZombies();
        else if (player.Ask(static _ => PartyStage.IsFighting && Network.Client.IsMasterClient))
            stage.EndMatch(player);
        else if (WaysHome.FirstOrDefault(player.CanPress) is { } way)
            player.Press(way);
        else if (isStuck && !player.HasUnseenReward && !player.Ask(static _ => PartyStage.IsFighting))
            player.Strike(Key.Escape);
    }

    /// <summary>What the player has on the screen.</summary>
    private static string Describe(StoryPlayer player) => player.Ask(static game => $"He is in {game.World.ActiveScene.Name}, {Network.Client.State}, sees "
        + string.Join(' ', game.World.FindAll<BaseViewController>().Select(static view => view.ViewName))
        + " and can press " + string.Join(' ', Hand.Reachable(game.World).Select(static button => button.Owner.Name))) ?? "";

    /// <summary>Whoever dropped out of a match is led there first, or reads that it is over.</summary>
    private static void AskForLastMatches(PartyStage stage)
    {
        var lost = stage.People.Where(static player => player.IsThere && player.Ask(static _ => App.Instance.Get<INetService>()!.HasWayBack && !PartyStage.IsFighting)).ToArray();
        if (lost.Length == 0)
            return;
        foreach (var player in lost)
        {
            ClearWayToPlay(stage, player);
            player.Press("LobbyScreen/Play");
        }

        stage.Until(() => lost.All(static player => player.Ask(static _ => PartyStage.IsFighting || !App.Instance.Get<INetService>()!.IsSearching)), 40);
        GoHome(stage);
    }

    /// <summary>Each presses Play, the leader of a party for all of it.</summary>
    private static void PlayAgain(PartyStage stage)
    {
        var parties = stage.People.Where(static player => player.IsThere && IsHome(player))
            .GroupBy(static player => player.Ask(static game => game.Parties.Current is { IsShared: true } party ? party.LobbyID : game.Backend.PlayFabId!)!).Select(static party => party.ToArray()).ToArray();
        var reads = stage.People.ToDictionary(static player => player, static player => player.Read.Count);
        foreach (var party in parties)
        {
            var leader = party.FirstOrDefault(static player => player.Ask(static game => game.Parties.Current is not { IsShared: true, IsOwner: false }));
            if (leader is null || leader.CanPress("CancelSearch"))
                continue;
            ClearWayToPlay(stage, leader);
            if (party.Length == 1)
            {
                leader.Press("LobbyScreen/Play");
                continue;
            }

            leader.Press("LobbyScreen/Party");
            if (!stage.Until(() => leader.Press("StartMatch"), 10))
                stage.Story.Fail($"{leader.Name} can't start the party's match. {Describe(leader)}");
        }

        var playing = parties.SelectMany(static party => party).ToArray();
        stage.Until(() => playing.All(player => player.Ask(static _ => PartyStage.IsFighting)), 75);
        stage.Until(() => playing.All(static player => player.Ask(static _ => PartyStage.IsFighting)), 5);
        foreach (var player in playing.Where(static player => !player.Ask(static _ => PartyStage.IsFighting)))
            stage.Story.Fail($"{player.Name} isn't in a match a minute after Play was pressed, and has read {string.Join(" / ", player.Read.Skip(reads[player]).Select(static told => told.Text))}. {Describe(player)}");
        foreach (var player in playing)
            stage.Story.Note($"  {player.Name} plays in {player.Ask(static _ => Network.Client.CurrentRoom?.Name)}.");
        // A player who was told the reason for being absent may have lost the connection.
        foreach (var party in parties.Where(static party => party.Length > 1))
        {
            var rooms = party.Select(static player => player.Ask(static _ => Network.Client.CurrentRoom?.Name)).Distinct().ToArray();
            if (rooms.Length > 1)
                stage.Story.Fail($"The party of {string.Join(' ', party.Select(static player => player.Name))} is in different rooms: {string.Join(", ", rooms)}");
        }
    }

    /// <param name="IsBetween">
    /// The player reads the result of a match, has dropped out of one and was told that it may still run, or plays one without the party's owner.
    /// Then the party neither plays nor waits.
    /// </param>
    private sealed record Belief(string Party, string Owner, string Members, int Map, string State, bool IsBetween)
    {
        public bool AgreesWith(Belief other) => (IsBetween || other.IsBetween ? this with { State = other.State, IsBetween = other.IsBetween } : this) == other;
    }
}
