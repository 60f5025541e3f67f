using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Friends;
using Sixfold.Game.Lobby;
using Sixfold.Game.Parties;
using Sixfold.Game.Social;
using Sixfold.Game.Tests.Match;
using Sixfold.Game.Tests.Players;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;
using Sixfold.Server.Tests;

namespace Sixfold.Game.Tests.Parties;

/// <summary>Friends in their lobbies who see each other online. They act by the buttons that the game offers them.</summary>
internal sealed class LobbyFriends : IDisposable
{
    private readonly string[] ids;
    private readonly PlayerGame[] games;
    private readonly Dictionary<PlayerGame, List<ShowNotificationParams>> notices;

    public LobbyFriends(TestServer server, int count = 2, params (string Path, string Text)[] files)
    {
        Players = new OnlinePlayers(server, count, files);
        ids = [.. Players.All.Select(static player => player.Do(static game => game.Backend.PlayFabId!))];
        games = [.. Players.All.Select(static player => player.Do(static game => game))];
        notices = games.ToDictionary(static game => game, static _ => new List<ShowNotificationParams>());
        Players.Together(game =>
        {
            foreach (var (id, i) in ids.Select(static (id, i) => (id, i)))
                if (id != game.Backend.PlayFabId)
                    game.Friends.AddFriend(id, FriendStatus.Confirmed, $"Player {i + 1}", 0, true);
            game.EnterLobby(server);
            App.Instance.Subscribe(NotificationType.ShowNotification, (_, sent) => notices[game].Add((ShowNotificationParams)sent!));
        });
        Part();
    }

    public OnlinePlayers Players { get; }

    /// <summary>Their backend ids.</summary>
    public IReadOnlyList<string> Ids => ids;

    public PlayerGame this[int who] => games[who];

    public static TeamLobby? Party => App.Instance.Get<IPartyService>()!.Current;

    /// <summary>Waits until this friend has read a notice that contains these words.</summary>
    public void UntilRead(int who, string words) => Players.Until(game => game != games[who] || notices[game].Exists(notice => $"{notice.Title} {notice.Body}".Contains(words)), what: words);

    /// <summary>Everybody leaves and is back in the lobby, as the others see too.</summary>
    public void Part()
    {
        Players.Together(static game => game.Parties.Leave(Party, fromGameEnd: false));
        Players.Until(static _ => Party is null && World.Current.Find<MainMenu>() is { IsSeen: true } && Views.GetOpenedDialogByName(ViewName.TeamLobbyScreen) is null
            && UserDBManager.userFriends.All(static friend => friend.onlineStatus == OnlineStatus.Online));
        Players.Together(game => notices[game].Clear());
    }

    public void OpenParty(int who) => Players.All[who].Do(static _ => World.Current.Find<LobbyScreen>()!.OnTeamLobbyClick());

    public void GoTo(int who, MainMenuTab tab) => Players.All[who].Do(_ => App.Instance.Dispatch(NotificationType.ClickMainMenuTab, new NotificationParams(tab)));

    /// <summary>Presses a button of the menu beside a friend; false when it isn't offered.</summary>
    public bool Press(int who, int friend, Func<FriendItemPopup, Button?> choose) => Players.All[who].Do(game =>
    {
        var popup = game.World.Content.Load<SceneObject>("Ui/Social/FriendPopup")!.Copy(Views.GetDialogsRootTransform()).Get<FriendItemPopup>()!;
        popup.Init(UserDBManager.userFriends.GetFriendRecord(ids[friend], false)!, PivotPosition.TopRight, true, 0);
        if (choose(popup) is not { Owner.IsActive: true, Interactable: true } button)
        {
            popup.Owner.Destroy();
            return false;
        }
        button.OnClick.Invoke();
        return true;
    });

    public bool Invite(int who, int friend) => Press(who, friend, static popup => popup.lobbyButton);

    public bool Join(int who, int friend) => Press(who, friend, static popup => popup.joinLobbyButton);

    /// <summary>Clicks the last notice that offers something.</summary>
    public void Accept(int who)
    {
        Players.Until(game => game != games[who] || notices[game].Exists(IsQuestion));
        Players.All[who].Do(game =>
        {
            var asked = notices[game].FindLast(IsQuestion)!;
            notices[game].Remove(asked);
            asked.CloseDelegate!(NotificationCloseResult.Positive, null);
        });
    }

    /// <summary>The first becomes the party's owner.</summary>
    public void Gather(params int[] members)
    {
        foreach (var member in members.Skip(1))
        {
            Assert.True(Invite(members[0], member));
            Accept(member);
            Players.Until(game => game != games[member] || Party is { IsShared: true });
        }
        UntilTogether(members);
    }

    /// <summary>Until these are in one party, and nobody else is.</summary>
    public void UntilTogether(params int[] members)
    {
        var meant = members.Select(member => games[member]).ToArray();
        Players.Until(game => !meant.Contains(game) || (Party?.MembersCount == members.Length && members.All(member => Party.TryGetLobbyMember(ids[member], out _))));
        Assert.Single(members.Select(member => Players.All[member].Do(static _ => Party!.LobbyID)).Distinct());
    }

    public void Dispose() => Players.Dispose();

    private static DialogsService Views => App.Instance.Get<DialogsService>()!;

    private static bool IsQuestion(ShowNotificationParams notice) => notice.NotificationType == NotificationDialogType.Ok;
}
