using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Friends;
using Sixfold.Game.Services;
using Sixfold.Game.Tests.Match;
using Sixfold.Game.Tests.Players;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Tests.Services;

[Collection(nameof(Alone))]
public sealed class NoticesTests(PatientServer server) : IClassFixture<PatientServer>
{
    [Fact]
    public void What_others_ask_of_an_absent_player_is_told_in_the_lobby_at_his_next_start_and_once()
    {
        using var folder = new TestFolder();
        string id;
        using (var game = Start(folder.Root))
            id = game.Backend.PlayFabId!;
        var friend = Write("Rook", sender =>
        {
            sender.SendMessageToUser(id, "Friend online", "'Rook' is now online", waits: false);
            sender.SendMessageToUser(id, "Invite in lobby", "'Rook' has invited you to join lobby");
            sender.SendMessageToUser(id, "Invite in game", "'Rook' has invited you to play");
        });
        // The sender is no friend, but uses a friend's name.
        Write("Pest", sender =>
        {
            sender.SendMessageToUser(id, "Invite in lobby", "'Rook' has invited you to join lobby");
            sender.SendMessageToUser(id, "Friend invite", "'Rook' has added you to his frinds, add him!");
        });
        Write("Player_77", sender => sender.SendMessageToUser(id, "Friend invite", "'Player_77' has added you to his frinds, add him!"), laterName: "Wren");

        // The receiver quits before the lobby is seen.
        using (var game = Start(folder.Root))
            game.Until(() => game.Lines.Count(static line => line.Contains("onMessage")) == 5);
        for (var start = 0; start < 2; start++)
        {
            using var game = Start(folder.Root);
            var told = new List<string>();
            App.Instance.Subscribe(NotificationType.ShowNotification, (_, sent) => told.Add($"{(sent as ShowNotificationParams)?.Title} {(sent as ShowNotificationParams)?.Body}"));
            game.Friends.UpdateFriendData(friend, FriendStatus.Confirmed, "Rook", 0, autoSave: true);
            game.User.isMetaTutorialFinished = game.User.isBattleTutorialFinished = true;
            game.EnterLobby(server);
            if (start == 0)
                game.Until(() => told.Count == 4);
            game.Frames(100);
            Assert.Equal(start > 0 ? [] : ["Rook invited you to a party while you were away", "Rook wanted to play with you while you were away", "Pest wants to be your friend", "Wren wants to be your friend"], told);
        }
    }

    [Fact]
    public void Whoever_says_the_same_at_length_again_and_again_is_kept_once()
    {
        using var game = new PlayerGame();
        var unread = new UnreadNotices();
        foreach (var title in Enumerable.Repeat(AwayNotices.FriendRequest, 50).Append(AwayNotices.GameInvitation).Append("Buy"))
            unread.Add(new PushMessage("A", new TitledMessagePattern(title, new string('x', 3900)).ToString(), new Dictionary<string, string>(), DateTime.UtcNow));
        Assert.Contains(AwayNotices.FriendRequest, unread.Take().Text);
        Assert.InRange(unread.Take().Text.Length, 1, 100);
        Assert.True(unread.IsEmpty);
    }

    [Fact]
    public void A_message_travels_with_its_title_first()
    {
        Assert.Equal("""{"title":"","body":""}""", new TitledMessagePattern("", "").ToString());
        Assert.Equal("""{"title":"Käse","body":"'a\"b'"}""", new TitledMessagePattern("Käse", "'a\"b'").ToString());
        Assert.Null(TitledMessagePattern.Parse("[1]"));
        Assert.Null(TitledMessagePattern.Parse("""{"title":"alone"}"""));
    }

    [Fact]
    public void Reminders_outlive_the_program_and_are_told_when_due()
    {
        using var folder = new TestFolder();
        using (var game = new PlayerGame(folder.Root))
        {
            var service = App.Instance.Get<LocalNotificationService>()!;
            service.AddNotification(LocalNotificationType.ChestOpen, TimeSpan.FromHours(1), "");
            service.AddNotification(LocalNotificationType.ChestOpen, TimeSpan.FromMilliseconds(50), "");
            service.AddNotification(LocalNotificationType.KeyBankFull, TimeSpan.FromMilliseconds(50), "");
            service.AddNotification(LocalNotificationType.NextDayLaunch24, TimeSpan.FromHours(24), "");
            service.AddNotification(LocalNotificationType.None, TimeSpan.Zero, "");
            service.RemoveNotification(LocalNotificationType.KeyBankFull);
        }
        using var next = new PlayerGame(folder.Root);
        next.Until(() => next.Lines.Any(static line => line.StartsWith("Reminder 1: ", StringComparison.Ordinal)));
        next.Frames(5);
        Assert.Single(next.Lines, static line => line.StartsWith("Reminder ", StringComparison.Ordinal));
    }

    private PlayerGame Start(string? folder)
    {
        var game = new PlayerGame(folder, server.Server.BackendAddress);
        if (game.LogIn())
            game.GiveFirstItems();
        return game;
    }

    /// <returns>The sender's id.</returns>
    private string Write(string name, Action<PushNotificationsService> write, string? laterName = null)
    {
        using var game = Start(null);
        Assert.Null(game.Ask<BackendError?>(done => game.Backend.SetPlayerName(name, done)));
        write(App.Instance.Get<PushNotificationsService>()!);
        game.Until(() => game.Lines.Count(static line => line.Contains("Message sent")) == game.Lines.Count(static line => line.Contains("SendMessageToUser")));
        if (laterName is not null)
            Assert.Null(game.Ask<BackendError?>(done => game.Backend.SetPlayerName(laterName, done)));
        return game.Backend.PlayFabId!;
    }
}
