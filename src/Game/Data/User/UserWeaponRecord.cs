using System.Globalization;

namespace Sixfold.Game.Data;

/// <summary>What the player has put on one of his weapons.</summary>
public sealed class UserWeaponRecord : WriteableDBRecord
{
    [DBField("weaponId", 0, true, "0", true)] public int weaponId;

    // Ids of accessories, not of items.
    [DBField("charmId", 0, true, "0", true)] public int charmId;
    [DBField("crosshairId", 0, true, "0", true)] public int crosshairId;
    [DBField("reticleId", 0, true, "0", true)] public int reticleId;
    [DBField("totalKillsCount", 0, true, "0", true)] public int totalKillsCount;

    /// <summary>An item; 0 for none.</summary>
    [DBField("equipStatTrackId", 0, true, "0", true)] public int equipStatTrackId;

    /// <summary>Items bought for this weapon: "301;302".</summary>
    [DBField("purchasedStatTracksItemIDs")] public string purchasedStatTracksItemIDs = "";

    /// <summary>0 for the weapon's own look.</summary>
    [DBField("skinId", 0, true, "0", true)] public int skinId;

    /// <summary>A new array.</summary>
    public int[] PurchasedStatTracksIDs => [.. NumberList.Read(purchasedStatTracksItemIDs)];

    public void AddPurchasedStatTracks(int statTrackItemId)
    {
        var id = statTrackItemId.ToString(CultureInfo.InvariantCulture);
        purchasedStatTracksItemIDs = purchasedStatTracksItemIDs.Length > 0 ? purchasedStatTracksItemIDs + ";" + id : id;
        Save();
    }
}
