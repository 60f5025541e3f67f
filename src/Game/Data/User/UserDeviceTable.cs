using System.Collections;
using System.Security.Cryptography;
using System.Text;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

public sealed class UserDeviceTable : WriteableDBTable, IEnumerable<UserDeviceRecord>
{
    private const int DeviceRecordId = 1;

    private const string MachineFile = "/etc/machine-id";

    private static readonly string machine = Environment.MachineName + (File.Exists(MachineFile) ? File.ReadAllText(MachineFile) : "");

    private UserDeviceRecord? current;

    public UserDeviceTable() : base(UserDBManager.database, "UserDevice", typeof(UserDeviceRecord), false, true, false) => notStoreOnServer = true;

    public UserDeviceRecord Current => current ??= GetRecordById<UserDeviceRecord>(DeviceRecordId) ?? MakeCurrent();

    /// <summary>Tells devices apart without revealing their id.</summary>
    public static string Fingerprint => Hash("device " + App.DeviceId);

    /// <summary>
    /// Like <see cref="Fingerprint"/>, but also for the folder of the profile, and for the file in it: a player who copies the data folder plays
    /// as the same device in two places, and one who puts a backup back has made other changes with it than before.
    /// </summary>
    public static string Place => Hash($"place {App.DeviceId} {machine} {Path.GetFullPath(UserDBManager.Folder)}{UserDBManager.userDevice.Current.count}");

    public new IEnumerator<UserDeviceRecord> GetEnumerator() => GetRecords<UserDeviceRecord>().GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private static string Hash(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)))[..16];

    protected override void OnLoadDataFromDiskComplete(bool reinit)
    {
        if (Current.deviceId.Length > 0)
            return;
        Current.deviceId = Fingerprint;
        Current.Save();
    }

    private UserDeviceRecord MakeCurrent()
    {
        var record = MakeNewObject<UserDeviceRecord>(DeviceRecordId);
        record.deviceId = Fingerprint;
        record.Save();
        return record;
    }
}
