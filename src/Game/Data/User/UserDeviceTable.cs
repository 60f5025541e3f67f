using System.Collections;
using System.Security.Cryptography;
using System.Text;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

public sealed class UserDeviceTable() : WriteableDBTable(UserDBManager.database, "UserDevice", typeof(UserDeviceRecord), false, true, false), IEnumerable<UserDeviceRecord>
{
    private const int DeviceRecordId = 1;

    private UserDeviceRecord? current;

    public UserDeviceRecord Current => current ??= GetRecordById<UserDeviceRecord>(DeviceRecordId) ?? MakeCurrent();

    /// <summary>Tells devices apart without telling their id.</summary>
    public static string Fingerprint =>
        Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes("device " + App.DeviceId)))[..16];

    public new IEnumerator<UserDeviceRecord> GetEnumerator() => GetRecords<UserDeviceRecord>().GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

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
