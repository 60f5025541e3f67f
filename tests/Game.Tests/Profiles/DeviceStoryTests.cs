using Sixfold.Game.Data;
using Sixfold.Game.Tests.Stories;
using Sixfold.Online.Backend;
using Sixfold.Server.Tests;
using Wait = Sixfold.Server.Tests.Wait;

namespace Sixfold.Game.Tests.Profiles;

/// <summary>
/// Chance plays on a player's two devices, at home and at a friend's, and stops programs and servers where it likes. Everything that the
/// player has earned or bought is in the profile that counts at the end, or in a file that the player was told of.
/// </summary>
[Collection(nameof(Alone))]
public sealed class DeviceStoryTests : TwoDeviceTests
{
    private static readonly string[] Names = ["desktop", "laptop"];

    [Fact]
    [Provokes("")]
    public void Nothing_that_was_earned_is_lost_between_two_devices()
    {
        var friends = new TestServer();
        Wait.For(friends.InitializeAsync);
        ShareAccount();
        // At the friend's only the desktop is signed in, so the laptop may move there.
        using (var game = Start(Desktop, friends))
        {
            SignInAs("anna");
            Assert.NotNull(game.Ask<Done?>(done => game.World.StartRoutine(game.Backend.LinkGoogleAccount(done))));
            game.Upload();
        }

        var template = new[] { Server.Folder, friends.Folder, Desktop, Laptop }.Select(folder => (Folder: folder, Copy: NewFolder())).ToList();
        Renew(static (folder, copy) => Copy(folder, copy));
        var steps = Names.SelectMany(StepsOf).Append(new("the server at home restarts", 2, static _ => true, stage => Wait.For(stage.Home.Restart)))
            .Append(new("the friend's server restarts", 1, static _ => true, stage => Wait.For(stage.Friends.Restart))).ToList();
        // Mostly an open program hears what has happened before anybody does the next thing.
        steps = steps.ConvertAll(static step => step with { Do = step.Do + (static stage => stage.GoOn()) });
        new StoryTeller<Stage>(steps, Begin, Judge) { Length = 24, ProvokedErrors = ["[Sixfold.Game.Players.PlayFabService]", "its last good copy takes its place"] }.Tell(18, 21, 27, 40, 43, 44);
        Wait.For(friends.DisposeAsync);

        Stage Begin(Story story)
        {
            Renew(static (folder, copy) =>
            {
                foreach (var rest in (string[])["kept", "backup"])
                    if (Directory.Exists(Path.Combine(folder, rest)))
                        Directory.Delete(Path.Combine(folder, rest), recursive: true);
                Copy(copy, folder);
            });
            return new Stage(story, Server, friends, new StoryDevice(Desktop), new StoryDevice(Laptop));
        }

        void Renew(Action<string, string> copy)
        {
            Wait.For(() => Server.Restart(() => template.Where(one => one.Folder != friends.Folder).ToList().ForEach(one => copy(one.Folder, one.Copy))));
            Wait.For(() => friends.Restart(() => copy(friends.Folder, template[1].Copy)));
        }
    }

    private static IEnumerable<StoryStep<Stage>> StepsOf(string name)
    {
        return
        [
            new($"{name}: opens the game", 8, stage => !Of(stage).IsOpen, stage => Of(stage).Open(stage.Home)),
            new($"{name}: opens the game at a friend's", 2, stage => !Of(stage).IsOpen, stage => Of(stage).Open(stage.Friends)),
            new($"{name}: signs in where it is", 1, IsOpen, stage =>
            {
                Of(stage).Do(static game =>
                {
                    SignInAs("anna");
                    game.Ask<bool>(done => game.Backend.LinkToGoogleAccount((isMoved, _) => done(isMoved), ""));
                });
                Of(stage).Close();
            }),
            new($"{name}: closes the game", 2, IsOpen, stage => Of(stage).Close()),
            new($"{name}: is switched off", 1, IsOpen, stage => Of(stage).Kill()),
            new($"{name}: waits", 1, IsOpen, stage => Of(stage).Wait(3)),
            new($"{name}: fights a match", 4, IsOpen, stage => Of(stage).Fight(++stage.Earned)),
            new($"{name}: wins against zombies", 5, IsOpen, stage => Of(stage).Earn(++stage.Earned, WinZombieLevel)),
            new($"{name}: buys something", 3, IsOpen, stage => Of(stage).Do(game =>
            {
                Buy(game);
                stage.Purchases.Add(game.User.deliveredPurchases!.Split(';', StringSplitOptions.RemoveEmptyEntries)[^1]);
            })),
            new($"{name}: gets a coin", 2, IsOpen, stage => Of(stage).Do(static game => game.Data.AddCurrency(MoneyType.SoftCurrency, 1))),
            new($"{name}: the answer to an upload is lost", 2, stage => IsOpen(stage) && !Of(stage).IsAway, stage =>
            {
                var before = Of(stage).Do(static game => Backend(game).UploadedName);
                Of(stage).Wait(3);
                Of(stage).Do(game => Backend(game).UploadedName = before);
            }),
            new($"{name}: comes back", 2, stage => Of(stage).IsAway, stage => Of(stage).ComeBack(goesOn: true)),
            new($"{name}: only looks round", 2, stage => Of(stage).IsAsked, stage => Of(stage).ComeBack(goesOn: false)),
            new($"{name}: is backed up", 3, stage => !Of(stage).IsOpen, stage => Of(stage).BackUp()),
            new($"{name}: gets its backup back", 2, CanRestore, stage => Restore(stage, StoryDevice.Putback.Folder)),
            new($"{name}: gets its profile back from the backup", 1, CanRestore, stage => Restore(stage, StoryDevice.Putback.Profile)),
            new($"{name}: finds its profile damaged", 1, CanRestore, stage => Restore(stage, StoryDevice.Putback.Damage)),
        ];

        StoryDevice Of(Stage stage) => name == Names[0] ? stage.Desktop : stage.Laptop;

        bool IsOpen(Stage stage) => Of(stage).IsOpen;

        bool CanRestore(Stage stage) => Of(stage) is { HasBackup: true, IsOpen: true, IsAway: false };

        void Restore(Stage stage, StoryDevice.Putback what)
        {
            var isRestored = Of(stage).TryRestore(what);
            stage.HasOlderCopy |= isRestored;
            stage.Story.Note(isRestored ? "It is an older one." : "It had something of its own, and stays.");
        }
    }

    private static void Judge(Stage stage, Story story)
    {
        StoryDevice[] devices = [stage.Desktop, stage.Laptop];
        foreach (var device in devices)
            device.Close();

        var (left, profiles) = (stage.All, new List<HashSet<string>>());
        // What an older copy lacks may be nowhere but at the friend's.
        foreach (var device in stage.HasOlderCopy ? devices : [])
        {
            device.Open(stage.Friends);
            device.Settle();
            left.ExceptWith(device.ReadKept());
            device.Close();
        }

        for (var round = 0; round < 2; round++)
        {
            profiles.Clear();
            foreach (var device in devices)
            {
                device.Open(stage.Home);
                device.Settle();
                profiles.Add(device.Do(static game => StoryDevice.Read(game.User.unlockedItemsList, game.User.deliveredPurchases)));
                left.ExceptWith(device.ReadKept());
                device.Close();
            }
        }

        story.Note($"{stage.All.Count} earned, {profiles[0].Count} count");
        if (!profiles[0].SetEquals(profiles[1]))
            story.Fail("The devices have different profiles.");
        left.ExceptWith(profiles[0]);
        if (left.Count > 0)
            story.Fail($"Lost without a word: {string.Join(' ', left)}");
    }

    private sealed record Stage(Story Story, TestServer Home, TestServer Friends, StoryDevice Desktop, StoryDevice Laptop) : IDisposable
    {
        public int Earned { get; set; }

        /// <summary>At some time one took the place of what a device had written last.</summary>
        public bool HasOlderCopy { get; set; }

        public List<string> Purchases { get; } = [];

        public HashSet<string> All => [.. Enumerable.Range(1, Earned).Select(static number => $"{1_000_000 + number}"), .. Purchases];

        public void GoOn()
        {
            if (Story.Chance.Next(4) == 0)
                return;
            foreach (var device in new[] { Desktop, Laptop }.Where(static device => device.IsOpen))
                device.Wait(1);
        }

        public void Dispose()
        {
            Desktop.Dispose();
            Laptop.Dispose();
        }
    }
}
