using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>What the local player wears against shots.</summary>
public static class Armour
{
    private const int Slots = 3;

    /// <summary>What the pieces that are still whole add to the shield.</summary>
    public static float Protection => UserDBManager.WasInited ? Worn().Sum(static piece => IsWhole(piece) ? ValueOf(piece) : 0) : 0;

    /// <summary>Each death wears every piece a little.</summary>
    public static void Wear()
    {
        foreach (var piece in Worn())
            UserDBManager.userItemsDurabilitiesTable.TryRemoveDurability(piece.idItem, 1, isReplace: false);
    }

    private static IEnumerable<ArmorRecord> Worn()
    {
        var user = UserDBManager.user.Current;
        for (var slot = 0; slot < Slots; slot++)
            if (DBManager.armorsTable.GetRecordById<ArmorRecord>(user.GetIdArmorBySlot(slot)) is { } piece)
                yield return piece;
    }

    private static bool IsWhole(ArmorRecord piece) =>
        UserDBManager.userItemsDurabilitiesTable.GetRecordByItemId(piece.idItem) is { currentDurability: > 0 };

    /// <summary>The value at the level that the player owns.</summary>
    private static float ValueOf(ArmorRecord piece) =>
        UserDBManager.userInventory.GetCurrentArmorUpgradeRecord(piece.id)?.armorValue ?? piece.armorValue;
}
