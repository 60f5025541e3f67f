using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Match;

/// <summary>Makes the records with which players and bots enter a match.</summary>
internal static class MatchRecords
{
    private const float VipShare = 0.2f;

    public static PlayerGameInfo OfPlayer(Player player, int team)
    {
        var info = new PlayerGameInfo
        {
            id = player.ActorNumber,
            team = team,
            playfabId = player.PlayFabId,
            startPlayTime = Time.RealNow,
        };
        Describe(info, player);
        return info;
    }

    /// <summary>Enters what the player tells now: after a return it may be another weapon than before.</summary>
    public static void Describe(PlayerGameInfo info, Player player)
    {
        info.name = PlayerProperties.NameOf(player);
        (info.rank, info.avatarId) = (PlayerProperties.RankOf(player), player.Avatar);
        info.leagueScores = Math.Clamp(Number(RoomCodes.LeagueScores), 0, PlayerGameInfo.MostLeague);
        info.vip = player.Properties.GetValueOrDefault(RoomCodes.IsVip) is true;
        info.FillWeaponsFromObjects(List(RoomCodes.Weapons), List(RoomCodes.Grenades));
        Fill(info.weaponsCharmsDict, RoomCodes.Charms);
        Fill(info.weaponsSkinsDict, RoomCodes.WeaponSkins);

        int Number(string key) => player.Properties.GetValueOrDefault(key) as int? ?? 0;

        int[] List(string key) => player.Properties.GetValueOrDefault(key) as int[] ?? [];

        void Fill(Dictionary<int, int> map, string key)
        {
            map.Clear();
            foreach (var (from, to) in player.Properties.GetValueOrDefault(key) as Dictionary<int, int> ?? [])
                map[from] = to;
        }
    }

    /// <summary>A bot's record, with weapons and clothes drawn at random, as far as the room's rank allows.</summary>
    public static PlayerGameInfo OfBot(int id, MatchLauncherService.SimplePlayer who, int team, Room room, IReadOnlyList<PlayerGameInfo> others)
    {
        var random = URandom.core;
        var (lowest, end) = GetRanks(room.Rank);
        var info = new PlayerGameInfo
        {
            id = id,
            name = who.name,
            team = team,
            avatarId = who.avatar,
            // Higher ones take weeks and months, and are worth more if only people bear them.
            rank = random.Range(lowest, Math.Min(end, PlayerRankTable.LastSharedRank + 1)),
            vip = random.value < VipShare,
            leagueScores = Math.Max(0, UserDBManager.user.Current.playerLigue + random.Range(-300, 300)),
        };
        BotOutfit.PutOn(info, others);
        Arm(info, DBManager.weaponUpgradeTable.GetRandomIdWeaponUpgradeForBot(lowest, end));
        return info;
    }

    private static void Arm(PlayerGameInfo info, int upgrade)
    {
        info.FillWeaponsFromObjects([upgrade], Network.Client.LocalPlayer.Properties.GetValueOrDefault(RoomCodes.Grenades) as int[] ?? []);
        if (DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(upgrade) is not { } level)
            return;
        info.weaponsCharmsDict[upgrade] =
            WeaponTable.GetWeaponDefaultAccessoriesByType(level.idWeapon, WeaponAccessoriesType.Charms) is null
                ? 0
                : DBManager.weaponAccessoriesTable.GetRandomRecordByType(WeaponAccessoriesType.Charms)?.id ?? 0;
        // Rare paints win the draw less often: a polar one five times less than a common one.
        info.weaponsSkinsDict[level.idWeapon] = DBManager.weaponSkinsTable.GetRecordsByWeaponId(level.idWeapon)
            .MaxBy(static skin => MathF.Pow(URandom.core.value, 1 + (int)skin.item!.ItemRarity))?.id ?? 0;
    }

    /// <summary>The ranks of the band that holds this one, from the lowest up to, but not including, the end.</summary>
    private static (int Lowest, int End) GetRanks(int rank)
    {
        // Another player's program wrote it, and may name one that nobody has.
        var bands = Enum.GetValues<RoomRank>();
        var band = Math.Max(0, Array.FindLastIndex(bands, lowest => (int)lowest <= rank));
        return ((int)bands[band], band + 1 < bands.Length ? (int)bands[band + 1] : DBManager.playerRankTable.Max(static rank => rank.id) + 1);
    }
}
