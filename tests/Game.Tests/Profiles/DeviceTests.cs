using System.Security.Cryptography;
using System.Text;
using Microsoft.Data.Sqlite;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Online.Backend;
using Sixfold.Server.Tests;

namespace Sixfold.Game.Tests.Profiles;

/// <summary>By what a device is known, and who must never learn it.</summary>
public sealed class DeviceTests : ServedTests
{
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
            // Nor were copies signed then.
            SetOwnData(game, UserDBManager.PROFILE_KEY, Convert.ToBase64String(UserDBManager.SaveToBytes()));
            game.World.Preferences.DeleteAll();
        }

        using (var store = new SqliteConnection($"Data Source={Path.Combine(Server.Folder, "backend.db")};Pooling=False"))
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

        using var thief = Server.Connect();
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

        Assert.DoesNotContain(id, Server.LogText);
        foreach (var file in Directory.GetFiles(folder).Where(file => !Path.GetFileName(file).StartsWith("device")))
            Assert.DoesNotContain(id, File.ReadAllText(file, System.Text.Encoding.Latin1));
    }
}
