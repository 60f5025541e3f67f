using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Social;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Match;

/// <summary>What the members of a room know about each other.</summary>
internal static class PlayerProperties
{
    private const int WeaponSlots = 8;

    /// <summary>The user record has one slot less than other players' programs expect.</summary>
    private const int OwnWeaponSlots = 7;

    private const int GrenadeSlots = 2;

    /// <summary>All that the local player tells the room.</summary>
    /// <param name="friend">Backend id of the friend whom the player follows into the match; blank for nobody.</param>
    public static Dictionary<string, object?> All(string friend)
    {
        var user = UserDBManager.user.Current;
        var all = Loadout();
        all[RoomCodes.Team] = -1;
        all[RoomCodes.PlayFabId] = PlayFabService.OwnId;
        all[RoomCodes.PlayerRank] = user.playerRank;
        all[RoomCodes.WholeRank] = UserDBManager.user.Rank;
        all[RoomCodes.Name] = user.playerName ?? "";
        all[RoomCodes.IsVip] = user.vipStatus;
        all[RoomCodes.LeagueScores] = user.playerLigue;
        all[RoomCodes.Form] = user.form;
        all[RoomCodes.Avatar] = user.playerAvatarID;
        // Sent even when blank, or the friend named in the last room would stay.
        all[RoomCodes.Friend] = friend;
        return all;
    }

    /// <summary>The name that another member of the room goes by.</summary>
    public static string NameOf(Player player) => OthersWords.Name(player.Properties.GetValueOrDefault(RoomCodes.Name) as string ?? "");

    public static int RankOf(Player player) =>
        player.Properties.GetValueOrDefault(RoomCodes.WholeRank) as int? ?? player.Properties.GetValueOrDefault(RoomCodes.PlayerRank) as int? ?? 0;

    /// <summary>Weapons and grenades by slot, charms by weapon upgrade, looks by weapon.</summary>
    public static Dictionary<string, object?> Loadout()
    {
        var user = UserDBManager.user.Current;
        var weapons = new int[WeaponSlots];
        var charms = new Dictionary<int, int>();
        var skins = new Dictionary<int, int>();
        for (var slot = 0; slot < OwnWeaponSlots; slot++)
        {
            var upgrade = weapons[slot] = user.GetIdWeaponUpgradeBySlot(slot);
            if (upgrade <= 0 || DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(upgrade) is not { } level)
                continue;
            var own = UserDBManager.userWeapons.GetRecordByWeaponId(level.idWeapon);
            charms.TryAdd(upgrade, own?.charmId ?? 0);
            skins.TryAdd(level.idWeapon, own?.skinId ?? 0);
        }
        return new Dictionary<string, object?>
        {
            [RoomCodes.Weapons] = weapons,
            [RoomCodes.Charms] = charms,
            [RoomCodes.WeaponSkins] = skins,
            [RoomCodes.Grenades] = Enumerable.Range(0, GrenadeSlots).Select(user.GetIdWeaponGrenadeBySlot).ToArray(),
        };
    }

    /// <summary>The band that the player's rank falls into.</summary>
    public static RoomRank GetRoomRank(int playerRank) =>
        Enum.GetValues<RoomRank>().Where(rank => (int)rank <= playerRank).DefaultIfEmpty(RoomRank.Newbie).Max();
}
