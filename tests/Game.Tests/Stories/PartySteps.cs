using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Parties;
using Sixfold.Game.Social;
using Step = Sixfold.Game.Tests.Stories.StoryStep<Sixfold.Game.Tests.Stories.PartyStage>;

namespace Sixfold.Game.Tests.Stories;

/// <summary>What friends do in an evening, and what happens to them.</summary>
internal static class PartySteps
{
    /// <summary>Lead on from whatever came up by itself.</summary>
    public static readonly string[] WaysOn = ["Take", "Continue", "RewardScreen/Card", "OfferClose", "Close", "Cancel", "LeaveNo", "ButtonBack", "CloseProfile", "Resume"];

    private static readonly string[] Names = PartyCast.Everybody;

    /// <summary>After each some time passes, mostly little.</summary>
    public static IReadOnlyList<Step> All()
    {
        var steps = new List<Step>
        {
            new("The server is started anew.", 8, static stage => stage.IsServerThere && stage.People.All(static player => player.IsThere || player.IsAway), static stage => stage.RestartServer()),
            new("Some time passes.", 30, static _ => true, static stage => stage.Pass(8)),
        };
        for (var who = 0; who < Names.Length; who++)
            AddAll(steps, who);
        return [.. steps.Select(step => step with
        {
            Do = stage =>
            {
                step.Do(stage);
                stage.Pass(stage.Story.Chance.NextDouble() * stage.Story.Chance.NextDouble() * 8);
            },
        })];
    }

    private static void AddAll(List<Step> steps, int who)
    {
        var name = Names[who];
        Press("opens the party's page", 25, "LobbyScreen/Party");
        Press("looks around in the lobby", 5, "TeamLobbyScreen/ToLobby");
        Press("looks around while the match starts", 5, "ToLobbyMeanwhile");
        Add("leaves the party", 2, static player => player.CanPress("LeaveParty"), static (_, player) =>
        {
            player.MayLoseParty = true;
            player.Press("LeaveParty");
        });
        Press("starts the party's match", 40, "StartMatch");
        Press("presses Play", 10, "LobbyScreen/Play");
        Press("cancels the search", 10, "CancelSearch");
        Press("goes to the range", 6, "LobbyScreen/Range");
        Press("opens the arsenal", 3, "ArsenalTab/Press");
        Press("goes back to the lobby's page", 12, "LobbyTab/Press");
        Press("looks at a case", 3, "RareCase");
        // A reward that is just opening would close unseen.
        Add("strikes Escape", 3, static player => !player.HasUnseenReward, static (_, player) => player.Strike(Key.Escape));
        Add("reads on", 25, static player => Array.Exists(WaysOn, player.CanPress) && (!player.HasUnseenReward || player.CanPress("Take")), static (_, player) => player.Press(Array.Find(WaysOn, player.CanPress)!));
        Add("says yes to a notice", 150, static player => player.Ask(static game => Hand.FindQuestion(game.World) is not null),
            static (_, player) => player.SayYes());
        Add("chooses another map for the party", 6, static player => player.CanPress("StartMatch"), static (stage, player) =>
        {
            var map = stage.Story.Chance.Next(4);
            player.Ask(game =>
            {
                game.World.Find<TeamLobbyScreen>()?.OnMapTypeChanged(map);
                return true;
            });
        });
        Add("leaves the match", 3, static player => player.Ask(static _ => PartyStage.IsFighting), static (stage, player) =>
        {
            player.Strike(Key.Escape);
            stage.Pass(1);
            player.MayLoseParty = true;
            if (!player.Press("Quit"))
                return;
            stage.Until(() => player.Ask(static _ => !PartyStage.IsFighting), 10);
            player.ForgetMatch();
        });
        Add("plays the match to its end", 25, static player => !player.Line.IsBroken && player.Ask(static _ => PartyStage.IsFighting && Network.Client.IsMasterClient), static (stage, player) => stage.EndMatch(player));
        Add("stays past midnight", 1, static _ => true, static (_, player) => player.Ask(static game =>
        {
            game.User.lastLoginDate = game.User.lastLoginDate.AddDays(-1);
            game.User.Save();
            return true;
        }));
        Add("ends the program", 1, static _ => true, static (_, player) => player.Quit());
        Add("loses the program", 2, static _ => true, static (_, player) => player.Kill());
        steps.Add(new Step($"{name} starts the program.", 60, stage => who < stage.People.Count && stage.IsServerThere && stage.People[who].IsAway, stage => stage.People[who].Start()));
        foreach (var seconds in (int[])[1, 3, 8, 20])
            Add($"loses the line for {seconds} s", 4, static player => !player.Line.IsBroken, (_, player) => player.LoseLine(seconds));
        Add("presses Play without a line", 60, static player => player.Line.IsBroken && player.CanPress("LobbyScreen/Play"), static (_, player) => player.Press("LobbyScreen/Play"));
        foreach (var team in Enum.GetValues<LobbyTeamType>())
            Add($"chooses the team {team}", 3, static player => player.CanPress("TeamLobbyScreen/ToLobby"), (_, player) => ChangeParty(player, party => party.SelectTeam(team)));
        Press("opens or closes the party's match to strangers", 8, "PrivateSwitch");
        Add("takes another name", 4, static player => player.Ask(static game => game.Backend.IsOnline), static (_, player) => player.Rename());
        Add("takes another picture", 3, static _ => true, static (_, player) => player.Ask(static game => game.Data.PlayerAvatarID = 1 + (game.Data.PlayerAvatarID + 1) % 5));
        foreach (var seconds in (int[])[15, 45, 150])
            Add($"closes the laptop for {seconds} s", 2, static player => !player.Line.IsBroken, (_, player) => player.Sleep(seconds));
        Add("ends the program as the match starts", 30, static player => player.Ask(static game => game.Parties.Current is { IsShared: true, WaitPlayersInRoom: true, InGame: false }), static (stage, player) =>
        {
            if (stage.Story.Chance.Next(2) == 0)
                player.Quit();
            else
                player.Kill();
        });
        Add("goes to the zombies", 6, static player => player.CanPress("LobbyScreen/Zombies"), static (stage, player) =>
        {
            player.Press("LobbyScreen/Zombies");
            stage.Pass(1);
            player.Press("MissionsDialog/Start");
        });
        Add("falls to the zombies", 20, static player => player.Ask(static _ => PartyStage.Zombies is not null), static (_, player) => player.LoseToZombies());
        Add("chooses a map alone", 6, static player => player.CanPress("LobbyScreen/Maps"), static (stage, player) =>
        {
            player.Press("LobbyScreen/Maps");
            stage.Pass(1);
            var map = stage.Story.Chance.Next(7);
            player.Ask(game => Hand.Press(Hand.Reachable(game.World).Where(static button => button.Owner.Name == "MapCard").ElementAtOrDefault(map)));
        });
        foreach (var friend in Enumerable.Range(0, Names.Length).Where(friend => friend != who))
        {
            if (who < friend)
                steps.Add(new Step($"{name} and {Names[friend]} invite each other at once.", 8, stage => CanCall(stage, who, friend) && CanCall(stage, friend, who), stage =>
                {
                    Call(stage, who, friend);
                    Call(stage, friend, who);
                }));
            steps.Add(new Step($"{name} throws {Names[friend]} out, who is just loading.", 60, stage => IsAwake(stage, who) && Leads(stage.People[who], friend)
                && stage.People[friend].Ask(static game => game.World.ActiveScene.Name != SceneIds.Lobby && !PartyStage.IsFighting), stage => ThrowOut(stage, stage.People[who], friend)));
            Add($"no longer wants {Names[friend]} as a friend", 2, player => player.Ask(_ => IsFriend(friend)), (stage, player) => player.Ask(game =>
            {
                var id = stage.People[friend].Id;
                game.Friends.EndFriendship(id, UserDBManager.userFriends.GetFriendRecord(id, false)!.friendName, 0);
                return true;
            }));
            Add($"makes {Names[friend]} the leader", 20, player => Leads(player, friend), (stage, player) => ChangeParty(player, party => party.TransferOwnershipTo(stage.People[friend].Id)));
            Add($"puts {Names[friend]} into the other team", 5, player => Leads(player, friend), (stage, player) => ChangeParty(player, party =>
            {
                if (party.GetLobbyMember(stage.People[friend].Id) is { } member)
                    party.ForceSelectedTeam(member.UserId, member.CurrentTeam == LobbyTeamType.FirstTeam ? LobbyTeamType.SecondTeam : LobbyTeamType.FirstTeam);
            }));
            Add($"throws {Names[friend]} out", 2, player => Leads(player, friend), (stage, player) => ThrowOut(stage, player, friend));
            AddMenu($"invites {Names[friend]}", 30, friend, "Invite", static status => status is not OnlineStatus.Playing);
            AddMenu($"asks to join {Names[friend]}", 30, friend, "Join", static status => status is OnlineStatus.InParty);
            AddMenu($"follows {Names[friend]}", 30, friend, "Play", static status => status is OnlineStatus.Playing);
        }

        static bool IsAwake(PartyStage stage, int who) => who < stage.People.Count && stage.People[who] is { IsThere: true, IsAsleep: false };

        static bool IsFriend(int friend) => UserDBManager.userFriends.Any(record => record.friendName.StartsWith(Names[friend], StringComparison.Ordinal) && record.FriendStatus == FriendStatus.Confirmed);

        static void ThrowOut(PartyStage stage, StoryPlayer player, int member)
        {
            stage.People[member].MayLoseParty = true;
            ChangeParty(player, party => party.RemoveMember(stage.People[member].Id));
        }

        static bool CanCall(PartyStage stage, int from, int to) => IsAwake(stage, from) && IsAwake(stage, to)
            && (stage.People[from].CanPress("LobbyScreen/Play") || stage.People[from].CanPress("TeamLobbyScreen/ToLobby"))
            && stage.People[from].Ask(game => UserDBManager.userFriends.GetFriendRecord(stage.People[to].Id, false) is { onlineStatus: OnlineStatus.Online or OnlineStatus.InParty, FriendStatus: FriendStatus.Confirmed }
                && game.Parties.Current?.GetLobbyMember(stage.People[to].Id) is null);

        static void Call(PartyStage stage, int from, int to) => stage.People[from].Ask(game =>
        {
            if (game.Parties.Current is null)
            {
                game.Parties.Open(null, null);
                App.Instance.Get<IPartyService>()!.ShowPage();
            }

            game.Parties.Open(stage.People[to].Id, UserDBManager.userFriends.GetFriendRecord(stage.People[to].Id, false)!.friendName);
            return true;
        });

        static bool Leads(StoryPlayer player, int member) => player.CanPress("StartMatch")
            && player.Ask(game => game.Parties.Current is { IsOwner: true } party && party.GetLobbyMembers().Exists(other => other.UserName.StartsWith(Names[member], StringComparison.Ordinal)));

        static void ChangeParty(StoryPlayer player, Action<TeamLobby> change) => player.Ask(game =>
        {
            change(game.Parties.Current!);
            return true;
        });

        void Press(string what, int weight, string button) => Add(what, weight, player => player.CanPress(button), (_, player) => player.Press(button));

        void AddMenu(string what, int weight, int friend, string button, Func<int, bool> isOffered) => Add(what, weight,
            player => player.Ask(game => UserDBManager.userFriends.FirstOrDefault(record => record.friendName.StartsWith(Names[friend], StringComparison.Ordinal)) is { } record && isOffered(record.onlineStatus)
                && (button == "Play" || game.Parties.Current?.GetLobbyMember(record.friendID) is null)
                && (Hand.FindMenu(game.World, Names[friend]) ?? Hand.Find(game.World, "FriendsButton")) is not null),
            (stage, player) => UseMenu(stage, player, stage.People[friend], button));

        void Add(string what, int weight, Func<StoryPlayer, bool> isPossible, Action<PartyStage, StoryPlayer> act) => steps.Add(new Step(
            $"{name} {what}.", weight, stage => IsAwake(stage, who) && isPossible(stage.People[who]), stage => act(stage, stage.People[who])));
    }

    /// <summary>The way there may lead through the side panel, which slides in and goes by itself.</summary>
    private static void UseMenu(PartyStage stage, StoryPlayer player, StoryPlayer friend, string button)
    {
        var isPanel = !player.Ask(game => Hand.FindMenu(game.World, friend.Name) is not null);
        if (isPanel)
        {
            player.Press("FriendsButton");
            stage.Pass(0.6);
        }

        player.Ask(game => Hand.Press(Hand.FindMenu(game.World, friend.Name)));
        stage.Pass(0.6);
        // An absent friend's invitation is answered within the press.
        var time = Online.OnlineClock.Timestamp;
        var isPressed = player.Press("FriendPopup/" + button);
        if (isPressed && button == "Invite")
            stage.Invitations.Add(new Invitation(player, friend, player.Ask(game => stage.People.Where(member => game.Parties.Current?.GetLobbyMember(member.Id) is not null).ToArray()) ?? [], time));
        if (!isPressed)
            stage.Story.Note("  It isn't offered.");
        if (isPanel || !isPressed)
        {
            stage.Pass(0.3);
            player.Press("CloseProfile");
            stage.Pass(0.6);
        }
    }
}
