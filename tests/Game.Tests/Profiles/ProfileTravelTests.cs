using System.Security.Cryptography;
using System.Text;
using Microsoft.Data.Sqlite;
using Sixfold.Game.Boot;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Online.Backend;
using Sixfold.Server.Tests;

namespace Sixfold.Game.Tests.Profiles;

/// <summary>A player's profile between his devices and real servers.</summary>
public sealed class ProfileTravelTests : IAsyncLifetime
{
    private readonly List<string> folders = [];
    private readonly TestServer server = new();

    public Task InitializeAsync() => server.InitializeAsync();

    public async Task DisposeAsync()
    {
        await server.DisposeAsync();
        folders.ForEach(folder => Directory.Delete(folder, true));
    }

    [Fact]
    public void What_was_earned_comes_back_on_a_device_that_lost_it()
    {
        var folder = NewFolder();
        using (var game = Play(folder))
        {
            Assert.True(game.LogIn());
            game.Data.AddCurrency(MoneyType.SoftCurrency, 500);
            game.Data.PlayerName = "D'Arc";
        }

        Lose(folder);
        using var next = Play(folder);
        Assert.False(next.LogIn());
        Assert.Equal((500, "D'Arc"), (next.Data.SoftCurrency, next.Data.PlayerName));
    }

    [Fact]
    public void What_was_earned_after_the_last_upload_is_kept()
    {
        var folder = NewFolder();
        using (var game = Play(folder))
        {
            game.LogIn();
            game.Data.AddCurrency(MoneyType.SoftCurrency, 500);
            game.Upload();
            game.EnterMatch();
            game.Data.AddCurrency(MoneyType.SoftCurrency, 250);
            folder = Own(game.Kill());
        }

        using (var next = Play(folder))
        {
            Assert.False(next.LogIn());
            Assert.Equal(750, next.Data.SoftCurrency);
            next.Upload();
        }

        // A server that doesn't know him gets the profile, and the first one isn't forgotten.
        var second = new TestServer();
        Run(second.InitializeAsync);
        using (var guest = new PlayerGame(folder, second.Server.BackendAddress))
        {
            Assert.False(guest.LogIn());
            guest.Data.AddCurrency(MoneyType.SoftCurrency, 50);
        }

        Lose(folder);
        using (var guest = new PlayerGame(folder, second.Server.BackendAddress))
        {
            guest.LogIn();
            Assert.Equal(800, guest.Data.SoftCurrency);
        }

        using (var home = Play(folder))
        {
            home.LogIn();
            Assert.Equal(800, home.Data.SoftCurrency);
        }

        Run(second.DisposeAsync);
    }

    [Fact]
    public void Who_was_stopped_before_he_got_his_first_things_gets_them_next_time()
    {
        var folder = NewFolder();
        using (var game = Play(folder))
        {
            game.LogIn();
            game.User.firstInitDone = false;
            game.User.Save();
            game.Upload();
        }

        Lose(folder);
        using var next = Play(folder);
        Assert.True(next.LogIn());
    }

    [Fact]
    public void A_deleted_profile_does_not_come_back()
    {
        var folder = NewFolder();
        using (var game = Play(folder))
        {
            game.LogIn();
            game.Data.AddCurrency(MoneyType.SoftCurrency, 500);
            game.Upload();
            UserDBManager.StartNewProfile();
        }

        using (var next = Play(folder))
            Assert.Equal((true, 0, false), (next.LogIn(), next.Data.SoftCurrency, UserDBManager.WasDamaged));

        Lose(folder);
        using var last = Play(folder);
        Assert.Equal((false, 0), (last.LogIn(), last.Data.SoftCurrency));
    }

    [Fact]
    public void A_profile_that_the_backend_has_is_not_sent_again()
    {
        using var game = Play(NewFolder());
        game.LogIn();
        game.Upload();
        var sent = game.World.Module<PlayerBackend>().Uploaded;

        UserDBManager.NeedSaveToServer = true;
        game.Until(() => !UserDBManager.NeedSaveToServer);
        for (var i = 0; i < 10; i++)
            game.World.Step(0.02f);
        Assert.Same(sent, game.World.Module<PlayerBackend>().Uploaded);

        game.Data.AddCurrency(MoneyType.KeysCurrency, 1);
        game.Upload();
        Assert.NotSame(sent, game.World.Module<PlayerBackend>().Uploaded);
    }

    [Fact]
    [Provokes("[Sixfold.Game.Data.PlayFabService]")]
    public void A_failed_read_answers_with_null_and_uploads_nothing()
    {
        using var game = Play(NewFolder());
        UserDBManager.checkingUserProfileOnServer = true;
        game.Ask<LoginAnswer?>(game.Backend.LoginPlayFab);
        Run(() => server.Server.DisposeAsync().AsTask());

        Assert.Null(game.Ask<IReadOnlyDictionary<string, UserDataValue>?>(game.Backend.LoadUserData));
        Assert.Null(game.Ask<LoginAnswer?>(game.Backend.LoginPlayFab));
        Assert.False(game.World.Module<PlayerBackend>().MayUpload);
        Run(server.InitializeAsync);
    }

    [Fact]
    public void A_device_that_moves_to_another_account_leaves_its_profile_behind()
    {
        var (first, second) = (NewFolder(), NewFolder());
        string rich;
        using (var game = Play(first))
        {
            SignInAs("anna");
            game.LogIn();
            game.Data.AddCurrency(MoneyType.HardCurrency, 900);
            Assert.NotNull(Link(game));
            game.Upload();
            rich = game.Backend.PlayFabId!;
        }

        string halfway, left;
        using (var game = Play(second))
        {
            SignInAs("anna");
            game.LogIn();
            game.Data.AddCurrency(MoneyType.HardCurrency, 3);
            // Another account has this link, so the player is asked which one to keep.
            Assert.NotNull(Link(game));
            Assert.Null(game.Backend.AccountGoogleInfo);
            left = game.Backend.PlayFabId!;

            var answer = game.Ask<(bool, BackendError?)>(done => game.Backend.LinkToGoogleAccount((isMoved, error) => done((isMoved, error)), rich));
            Assert.Equal((true, null), answer);
            game.Data.AddCurrency(MoneyType.HardCurrency, 4);
            halfway = Own(game.Kill());

            var shown = new List<int>();
            game.Data.playerDataBinding += () => shown.Add(UserDBManager.WasInited ? game.Data.HardCurrency : -1);
            game.Data.ReloadGame();
            UserDBManager.Init(null, false).MoveNext();
            Assert.Equal(0, game.Data.HardCurrency);
            Assert.False(game.LogIn());
            Assert.Equal(900, shown[^1]);
        }

        // The same, had the program ended before it could reload.
        using (var game = Play(halfway))
        {
            Assert.False(game.LogIn());
            Assert.Equal((rich, 900), (game.Backend.PlayFabId, game.Data.HardCurrency));
            Assert.Equal(3, game.Ask<PlayerPublicData>(done => game.Backend.GetUserPublicData(left, (_, _, data, _) => done(data))).HardCurrency);
        }

        using var owner = Play(first);
        owner.LogIn();
        Assert.Equal(900, owner.Data.HardCurrency);
    }

    [Fact]
    public void A_cancelled_move_changes_nothing()
    {
        using var game = Play(NewFolder());
        game.LogIn();
        SignInAs(null);
        Assert.Null(Link(game));
        Assert.Equal((false, null), game.Ask<(bool, BackendError?)>(done => game.Backend.LinkToGoogleAccount((isMoved, error) => done((isMoved, error)), "")));
        Assert.True(game.World.Module<PlayerBackend>().MayUpload);
    }

    [Fact]
    [Provokes("valid JSON token")]
    [Provokes("PlayerProfileZRDamaged")]
    public void A_damaged_copy_leaves_the_profile_as_it_is_and_is_kept_aside()
    {
        var folder = NewFolder();
        using (var game = Play(folder))
        {
            game.LogIn();
            game.Data.AddCurrency(MoneyType.SoftCurrency, 500);
            game.Upload();
            SetOwnData(game, UserDBManager.PROFILE_KEY, "H4sIAAAA");
            folder = Own(game.Kill());
        }

        using var next = Play(folder);
        SetOwnDataOf(next, UserDBManager.PROFILE_KEY, "H4sIAAAA");
        Assert.False(next.LogIn());
        Assert.Equal(500, next.Data.SoftCurrency);
        Assert.Contains(next.Lines, line => line.Contains("is damaged"));
        var kept = next.Ask<BackendResult<IReadOnlyDictionary<string, UserDataValue>>>(done =>
            next.World.Module<PlayerBackend>().Client.GetUserData(next.Backend.PlayFabId!, ["PlayerProfileZRDamaged"], done));
        Assert.Equal("H4sIAAAA", kept.Value!["PlayerProfileZRDamaged"].Value);
    }

    [Fact]
    [Provokes("valid JSON token")]
    [Provokes("PlayerProfileZRDamaged")]
    public void A_device_that_lost_everything_gets_the_last_good_copy_when_the_newest_is_damaged()
    {
        var folder = NewFolder();
        using (var game = Play(folder))
        {
            game.LogIn();
            game.Data.AddCurrency(MoneyType.SoftCurrency, 500);
        }

        using (var game = Play(folder))
        {
            game.LogIn();
            SetOwnData(game, UserDBManager.PROFILE_KEY, "H4sIAAAA");
            folder = Own(game.Kill());
        }

        for (var i = 0; i < 2; i++)
        {
            Lose(folder);
            using var next = Play(folder);
            Assert.False(next.LogIn());
            // Mended at once: the second time there is nothing to tell.
            Assert.Equal((500, i == 0), (next.Data.SoftCurrency, UserDBManager.WasDamaged));
        }
    }

    [Fact]
    public void A_patch_is_applied_once()
    {
        var folder = NewFolder();
        var patch = new UpdateUserData { softCurrency = new IntValue { value = 100, enabled = true } }.ToBase64();
        using var game = Play(folder);
        game.LogIn();
        SetOwnData(game, UserDBManager.FROM_ADMIN_KEY, patch);
        var data = game.Ask<IReadOnlyDictionary<string, UserDataValue>?>(game.Backend.LoadUserData)!;
        Assert.Equal(patch, data[UserDBManager.FROM_ADMIN_KEY].Value);

        ProfileRestore.Settle(data, game.Backend);
        ProfileRestore.Settle(data, game.Backend);
        Assert.Equal(100, game.Data.SoftCurrency);

        game.Until(() => game.User.appliedPatch == "");
        data = game.Ask<IReadOnlyDictionary<string, UserDataValue>?>(game.Backend.LoadUserData)!;
        Assert.Equal("", data[UserDBManager.FROM_ADMIN_KEY].Value);
    }

    [Fact]
    public void What_the_operator_sets_for_a_new_player_holds_against_his_first_things()
    {
        using var game = Play(NewFolder());
        var patch = new UpdateUserData { softCurrency = new IntValue { value = 7, enabled = true, updateType = UpdateUserData.UpdateValueType.Assign } }.ToBase64();
        game.LogIn();
        game.User.firstInitDone = false;
        Assert.True(ProfileRestore.Settle(new Dictionary<string, UserDataValue> { [UserDBManager.FROM_ADMIN_KEY] = new(patch, IsPublic: false) }, game.Backend));
        game.GiveFirstItems();
        ProfileRestore.ApplyWaitingPatch(game.Backend);
        Assert.Equal(7, game.Data.SoftCurrency);
        Assert.True(game.Data.HardCurrency > 0);
        game.Until(() => game.User.appliedPatch == "");
    }

    [Fact]
    public void Everybody_has_his_first_weapons_at_hand_the_grenade_too()
    {
        using var game = Play(NewFolder());
        game.GiveFirstItems();
        Assert.True(game.User.GetIdWeaponGrenadeBySlot(0) > 0);

        // Some began when it was in no slot.
        game.User.SetIdWeaponGrenadeBySlot(0, 0, true);
        FirstItems.FillEmptySlots();
        Assert.Equal(6, game.User.GetIdWeaponGrenadeBySlot(0));
    }

    [Fact]
    public void Who_played_before_devices_had_keys_keeps_his_account_and_his_files()
    {
        var folder = NewFolder();
        string id, account;
        using (var game = Play(folder))
        {
            game.LogIn();
            game.Data.AddCurrency(MoneyType.SoftCurrency, 40);
            game.Upload();
            (id, account) = (Game.Core.App.DeviceId, game.Backend.PlayFabId!);
        }

        using (var store = new SqliteConnection($"Data Source={Path.Combine(server.Folder, "backend.db")};Pooling=False"))
        {
            store.Open();
            using var command = store.CreateCommand();
            command.CommandText = "UPDATE logins SET kind = 'device', hash = $hash";
            command.Parameters.AddWithValue("$hash", SHA256.HashData(Encoding.UTF8.GetBytes(id + "ZR")));
            Assert.Equal(1, command.ExecuteNonQuery());
        }

        // One letter was flipped since.
        File.WriteAllText(Path.Combine(folder, "device"), (id[0] == '0' ? '1' : '0') + id[1..]);
        File.WriteAllText(Path.Combine(folder, "device.last"), id);
        for (var start = 0; start < 2; start++)
        {
            using var game = Play(folder);
            Assert.False(game.LogIn());
            Assert.Equal((account, 40, false), (game.Backend.PlayFabId, game.Data.SoftCurrency, game.User.isLocalBan));
        }

        using var thief = server.Connect();
        Assert.Equal(BackendErrorCode.AccountNotFound, TestServer.Try<LoginAnswer>(thief, done => thief.LoginWithDeviceId(id + "ZR", done)).Error!.Code);
    }

    [Fact]
    [Provokes("The device file is damaged")]
    public void One_flipped_letter_makes_no_new_player()
    {
        var folder = NewFolder();
        var file = Path.Combine(folder, "device");
        var device = DeviceIdentity.Read(folder);
        var text = File.ReadAllText(file);
        for (var at = 0; at < text.Length; at += 7)
        {
            File.WriteAllText(file, text[..at] + (text[at] == '0' ? '1' : '0') + text[(at + 1)..]);
            Assert.Equal((device.Id, device.Key.ToSecretText()), (DeviceIdentity.Read(folder).Id, DeviceIdentity.Read(folder).Key.ToSecretText()));
        }
    }

    [Fact]
    public void Nothing_tells_the_device_id()
    {
        var folder = NewFolder();
        string id;
        using (var game = Play(folder))
        {
            game.LogIn();
            game.Upload();
            id = Game.Core.App.DeviceId;
            Assert.DoesNotContain(game.Lines, line => line.Contains(id));
            Assert.DoesNotContain(id, UserDBManager.ExportToJSON().ToJsonString());
        }

        Assert.DoesNotContain(id, server.LogText);
        foreach (var file in Directory.GetFiles(folder).Where(file => !Path.GetFileName(file).StartsWith("device")))
            Assert.DoesNotContain(id, File.ReadAllText(file, System.Text.Encoding.Latin1));
    }

    /// <summary>A world stays on its thread, so nothing is awaited here.</summary>
    private static void Run(Func<Task> task) => Task.Run(task).GetAwaiter().GetResult();

    private static Done? Link(PlayerGame game) =>
        game.Ask<Done?>(done => game.World.StartRoutine(game.Backend.LinkGoogleAccount(done)));

    private static void SignInAs(string? name) =>
        ((BackendSignIn)Platforms.SignIn).Ask = (_, answer) => answer(name == null ? null : (name, "secret"));

    private static void SetOwnData(PlayerGame game, string key, string value) =>
        Assert.True(game.Ask<BackendResult<Done>>(done => game.World.Module<PlayerBackend>().Client.SetUserData(key, value, false, done)).IsSuccess);

    /// <summary>Before the game itself has logged in.</summary>
    private static void SetOwnDataOf(PlayerGame game, string key, string value)
    {
        game.Ask<LoginAnswer?>(game.Backend.LoginPlayFab);
        SetOwnData(game, key, value);
    }

    private static void Lose(string folder)
    {
        foreach (var file in Directory.GetFiles(folder, "user.*"))
            File.Delete(file);
    }

    private PlayerGame Play(string folder) => new(folder, server.Server.BackendAddress);

    private string NewFolder() => Own(Directory.CreateTempSubdirectory("sixfold").FullName);

    private string Own(string folder)
    {
        folders.Add(folder);
        return folder;
    }
}
