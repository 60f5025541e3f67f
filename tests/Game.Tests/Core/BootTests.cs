using System.Data;
using System.Net;
using System.Net.Sockets;
using Sixfold.Engine;
using Sixfold.Game.Boot;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Game.Tests.Data;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;
using Sixfold.Online;
using Sixfold.Online.Backend;
using Sixfold.Online.Wire;
using Sixfold.Server.Tests;
using Wait = Sixfold.Server.Tests.Wait;

namespace Sixfold.Game.Tests.Core;

/// <summary>From the start to the lobby, with all that can be broken on the way.</summary>
public sealed class BootTests : IAsyncLifetime
{
    private readonly TestFolder folder = new();
    private readonly TestServer server = new();

    public Task InitializeAsync() => server.InitializeAsync();

    public async Task DisposeAsync()
    {
        await server.DisposeAsync();
        folder.Dispose();
    }

    [Fact]
    public void A_reload_from_inside_leaves_nothing_of_the_game_before()
    {
        using var game = Start();
        Assert.Equal("Level Tutorial", game.Boot());
        var money = UserDBManager.user.Current.softCurrency;
        Assert.True(money > 0);
        // Until the player chooses one, the game follows the language of his system.
        Assert.False(game.World.Preferences.HasKey("Language"));
        UserDBManager.user.Current.isBattleTutorialFinished = true;
        var former = UserDBManager.database!;
        var catalogue = DBManager.itemTable;

        for (var i = 0; i < 2; i++)
        {
            // Earned too late for an upload.
            UserDBManager.user.AddCurrency(MoneyType.SoftCurrency, 5, true);
            App.Instance.Get<IMatchLauncherService>()!.StartSearchDeathMatch();
            App.Instance.Get<IPlayerDataService>()!.ReloadGame();
            Assert.Equal("Lobby", game.Boot());
            Assert.False(App.Instance.Get<IMatchLauncherService>()!.IsActiveSearching);
        }

        Assert.Equal(money + 10, UserDBManager.user.Current.softCurrency);
        Assert.Single(game.World.FindAll<ViewsContainer>(evenInactive: true));
        Assert.Single(game.World.FindAll<GameContainer>(evenInactive: true));
        Assert.Single(game.World.Scenes);
        Assert.Equal((ConnectionState.Closed, ConnectionState.Open), (former.State, UserDBManager.database!.State));
        Assert.Same(catalogue, DBManager.itemTable);
    }

    [Fact]
    public void A_reload_from_the_first_fight_takes_a_new_player_into_his_own()
    {
        using var game = Start();
        Assert.Equal("Level Tutorial", game.Boot());
        var room = Network.Client.CurrentRoom;
        App.Device = DeviceIdentity.Make();
        App.Instance.Get<IPlayerDataService>()!.ReloadGame();
        Assert.Equal("Level Tutorial", game.Boot());
        Assert.NotSame(room, Network.Client.CurrentRoom);
    }

    [Fact]
    public void A_window_minimised_on_the_way_does_not_end_the_boot()
    {
        using var game = Start();
        game.Until(() => Network.Client.CurrentRoom is not null);
        game.World.Step(60);
        Assert.Equal("Level Tutorial", game.Boot());
    }

    [Theory]
    [Provokes("Nonsense")]
    [Provokes("nonsense")]
    [Provokes("reading the catalogue")]
    [Provokes("not loaded!")]
    [InlineData("Settings/DataSets/GameUIData.xml", "<GameUIData nonsense='1'/>")]
    [InlineData("Settings/DataSets/PlayerStartedItemsData.xml", "<Nonsense/>")]
    [InlineData("DB/game.db", "no database")]
    [InlineData("Scenes/Level Tutorial.xml", "<Scene><Nonsense/></Scene>")]
    public void A_broken_installation_is_told(string path, string text)
    {
        using var game = Start((path, text));
        game.Confirm("ids_boot_error_text");
        Assert.True(game.World.IsQuitting);
    }

    [Fact]
    [Provokes("there is no ViewsContainer")]
    [Provokes("The game can't start")]
    public void What_is_too_broken_to_show_a_message_ends_the_program()
    {
        using var game = Start(("ViewsContainer.xml", "<Object/>"));
        game.Until(() => game.World.IsQuitting);
        Assert.NotEqual(0, game.World.ExitCode);
    }

    [Theory]
    [Provokes("opening the catalogue")]
    [Provokes("the device's id")]
    [Provokes("The device has no id")]
    [Provokes("opening the player's database")]
    [Provokes("Error open user DB")]
    [InlineData("user.db")]
    [InlineData("device")]
    [InlineData("Cache/game.db")]
    public void A_folder_that_keeps_nothing_is_told(string file)
    {
        // What can't be written, on any file system and for every user, is a file in whose place a folder lies.
        Directory.CreateDirectory(Path.Combine(folder.Root, file, "in the way"));
        using var game = Start();
        game.Confirm("ids_boot_error_text");
        Assert.True(game.World.IsQuitting);
    }

    [Theory]
    [Provokes("[Sixfold.Game.Players.PlayFabService]")]
    [InlineData(false, 6)]
    [InlineData(true, 5)]
    public void A_server_that_is_gone_or_mute_is_told(bool isListening, int mostAttempts)
    {
        using var mute = new TcpListener(IPAddress.Loopback, 0);
        mute.Start();
        var address = new ServerAddress("127.0.0.1", ((IPEndPoint)mute.LocalEndpoint).Port);
        if (!isListening)
            mute.Stop();

        using var game = new BootGame(folder.Root, address);
        game.Confirm("ids_boot_server_silent", $"127.0.0.1:{address.Port}");
        Assert.True(game.World.IsQuitting);
        Assert.InRange(BootLogin.current_playfab_connection_try, 1, mostAttempts);
        Assert.True(game.World.Clock.RealNow - LateClock.Start > 4, "Another game had no time to open a server in the place of one that has just ended.");
    }

    [Fact]
    public void Every_boot_ends_with_a_name_that_others_see()
    {
        using (var game = Start())
        {
            game.Boot();
            App.Instance.Get<IPlayerDataService>()!.PlayerName = "Ada";
            game.Until(() => NameOnServer() == "Ada");
            UserDBManager.StartNewProfile();
        }

        // The account still knows the player.
        using (var game = Start())
        {
            game.Boot();
            Assert.Equal("Ada", UserDBManager.user.Current.playerName);
        }

        var other = new TestServer();
        Wait.For(other.InitializeAsync);
        using (var client = other.Connect())
        {
            TestServer.Ask<LoginAnswer>(client, done => client.LoginWithDevice(TestServer.Device("another Ada"), create: true, done));
            TestServer.Ask<Done>(client, done => client.UpdateDisplayName("Ada", done));
        }

        using (var game = new BootGame(folder.Root, other.Server.BackendAddress))
        {
            game.Until(() => UserDBManager.WasInited && UserDBManager.user.Current.playerName?.StartsWith("Ada_", StringComparison.Ordinal) == true);
            var name = UserDBManager.user.Current.playerName!;
            game.Confirm("ids_boot_name_taken", "Ada", name);
            game.Boot();
            Assert.Equal(name, NameOnServer());
        }

        Wait.For(other.DisposeAsync);
        using (var game = Start())
        {
            game.Boot();
            Assert.Equal("Ada", UserDBManager.user.Current.playerName);
        }
    }

    [Fact]
    public void A_name_from_the_operator_holds_also_where_it_looks_made_up()
    {
        using (var game = new PlayerGame(folder.Root, server.Server.BackendAddress))
        {
            Assert.NotNull(game.Ask<LoginAnswer?>(game.Backend.LoginPlayFab));
            Patch(UpdateUserData.UpdateValueType.Assign, "Ada");
        }
        using (var game = Start())
        {
            game.Boot();
            Assert.Equal(("Ada", "Ada"), (UserDBManager.user.Current.playerName, NameOnServer()));
            Patch(UpdateUserData.UpdateValueType.Append, "_12");
        }
        using (var game = Start())
        {
            game.Boot();
            Assert.Equal(("Ada_12", "Ada_12"), (UserDBManager.user.Current.playerName, NameOnServer()));
        }

        static void Patch(UpdateUserData.UpdateValueType type, string name)
        {
            var patch = new UpdateUserData { nickName = new StringValue { value = name, updateType = type, enabled = true } }.ToBase64();
            var client = World.Current.Module<PlayerBackend>().Client;
            TestServer.Ask<Done>(client, done => client.SetUserData(UserDBManager.FROM_ADMIN_KEY, patch, isPublic: false, done));
        }
    }

    [Fact]
    public void What_is_paid_while_the_game_starts_over_is_delivered()
    {
        using var game = Start();
        game.Boot();
        var gold = UserDBManager.user.Current.goldCurrency;
        Action<PurchaseFailureReason?>? pay = null;
        ((LocalStore)Platforms.Store).Confirm = (_, answer) => pay = answer;
        App.Instance.Get<IStoreService>()!.BuyProduct("gold_80", null, null);
        App.Instance.Get<IPlayerDataService>()!.ReloadGame();
        pay!(null);
        game.Boot();
        Assert.Equal(gold + 80, UserDBManager.user.Current.goldCurrency);
    }

    [Fact]
    [Provokes("random user id")]
    public void The_option_for_testers_replaces_the_players_profile_and_no_other_file()
    {
        const string path = "Settings/GameSettings.xml";
        string? profile;
        using (var game = Start())
        {
            game.Boot();
            profile = UserDBManager.user.Current.profileId;
        }
        // The program may be started from a folder where another program keeps a file of this name.
        File.WriteAllText(UserDBManager.UserDBFilename, "a stranger's");
        try
        {
            var text = File.ReadAllText(Path.Combine(Repository.Root, "content", path));
            using var game = Start((path, text.Replace("<GameSettings ", "<GameSettings useForceRandomDeviceId=\"true\" ", StringComparison.Ordinal)));
            game.Until(() => !File.Exists(Path.Combine(folder.Root, UserDBManager.UserDBFilename)));
            game.Boot();
            Assert.NotEqual(profile, UserDBManager.user.Current.profileId);
            Assert.Equal("a stranger's", File.ReadAllText(UserDBManager.UserDBFilename));
        }
        finally
        {
            File.Delete(UserDBManager.UserDBFilename);
        }
    }

    [Fact]
    public void A_server_that_is_too_old_is_told_from_one_that_does_not_answer()
    {
        const string path = "Settings/ApplicationSettings.xml";
        var text = File.ReadAllText(Path.Combine(Repository.Root, "content", path));
        using var game = Start((path, text.Replace("appVersion=\"0.", "appVersion=\"99.", StringComparison.Ordinal)));
        game.Confirm("ids_boot_own_server_older");
        Assert.True(game.World.IsQuitting);
    }

    [Fact]
    [Provokes("[Sixfold.Game.Players.PlayFabService]")]
    public void A_new_player_reads_that_the_servers_disk_is_full()
    {
        server.Server.LimitStore(isFull: true);
        using var game = Start();
        game.Confirm("ids_boot_server_full", "this computer");
        Assert.True(game.World.IsQuitting);
    }

    [Theory]
    [Provokes("[Sixfold.Game.Players.PlayFabService]")]
    [InlineData(true)]
    [InlineData(false)]
    public void Another_server_in_the_place_of_the_known_one_is_the_players_choice(bool isWanted)
    {
        var address = server.Server.BackendAddress;
        using var game = new BootGame(folder.Root, address with { Fingerprint = new string('A', 64) });
        game.Answer(isWanted, "ids_boot_server_changed", address.Place, ServerAddress.Spell(address.Fingerprint));
        if (isWanted)
            Assert.Equal("Level Tutorial", game.Boot());
        else
            Assert.True(game.World.IsQuitting);
    }

    /// <summary>
    /// By this version players hear that they have to update. A newer one stops older games, so nothing else may change it.
    /// </summary>
    [Fact]
    public void The_version_names_the_protocol()
    {
        using var game = Start();
        Assert.Equal($"0.{Hello.Protocol}.0", ApplicationSettings.Instance.appVersion);
    }

    [Fact]
    public void A_newer_version_ends_the_boot_before_the_profile_comes()
    {
        File.WriteAllText(Path.Combine(server.Folder, "title.json"), """{"AppVersions": "99.0.0"}""");
        using var game = Start();
        game.Confirm("ids_update_alert_body");
        Assert.True(game.World.IsQuitting);
        Assert.True(UserDBManager.checkingUserProfileOnServer);
    }

    [Fact]
    public void Frames_hurry_only_while_the_boot_itself_works()
    {
        using (var game = Start())
        {
            var display = game.World.Module<DisplayModule>();
            var limit = display.FrameRate;
            game.Until(() => UserDBManager.WasInited);
            Assert.True(display.FrameRate > limit);
            game.Boot();
            game.World.Step(0.02f);
            Assert.Equal(limit, display.FrameRate);
        }
        File.WriteAllText(Path.Combine(server.Folder, "title.json"), """{"AppVersions": "99.0.0"}""");
        using (var game = Start())
        {
            game.Until(() => game.World.Find<LoadingBar>() is { IsAsking: true });
            game.World.Step(0.02f);
            Assert.Equal((int)GameSettings.Instance.FPS, game.World.Module<DisplayModule>().FrameRate);
        }
    }

    [Theory]
    [Provokes("last good copy")]
    [InlineData("user.db", "ids_boot_profile_repaired")]
    [InlineData("preferences.json", "ids_boot_options_repaired")]
    public void A_damaged_file_gives_way_to_its_last_good_state_and_the_player_is_told_once(string file, string message)
    {
        int money;
        using (var game = Start())
        {
            game.Boot();
            money = UserDBManager.user.Current.softCurrency;
            game.World.Preferences.SetInt("test", 1);
            game.World.Preferences.Save();
            game.World.Preferences.SetInt("test", 2);
        }
        File.WriteAllText(Path.Combine(folder.Root, file), "damaged");

        using (var game = Start())
        {
            game.Confirm(message);
            Assert.Equal("Level Tutorial", game.Boot());
            Assert.Equal(money, UserDBManager.user.Current.softCurrency);
            Assert.True(game.World.Preferences.GetInt("test") > 0);
        }
        using (var game = Start())
            Assert.Equal("Level Tutorial", game.Boot());
    }

    private static string? NameOnServer()
    {
        var backend = World.Current.Module<PlayerBackend>();
        return TestServer.Ask<AccountInfo>(backend.Client, done => backend.Client.GetAccountInfo(backend.AccountId!, done)).DisplayName;
    }

    private BootGame Start((string Path, string Text)? broken = null) => new(folder.Root, server.Server.BackendAddress, broken);
}
