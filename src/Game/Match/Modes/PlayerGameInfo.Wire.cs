using Sixfold.Game.Data;
using Sixfold.Game.Social;

namespace Sixfold.Game.Match;

/// <summary>How a record travels: 42 values whose order all clients share.</summary>
public sealed partial class PlayerGameInfo
{
    private const int WireLength = 42;

    /// <summary>Records of older programs end before the looks and titles.</summary>
    private const int ShortWireLength = 31;

    /// <summary>More than anybody carries, buys and kills with in a match: the master sends every list on to everybody.</summary>
    private const int LongestList = 64;

    /// <summary>The most that any count may be. No match reaches it, and higher numbers could overflow when added up.</summary>
    private const int MostCounted = 10_000;

    /// <summary>The most that a league score and its changes may be.</summary>
    internal const int MostLeague = 10_000_000;

    /// <summary>The expected type of each value; texts are null in it.</summary>
    private static readonly object?[] Pattern = new PlayerGameInfo().Serialize();

    public object?[] Serialize() =>
    [
        name, team, vip, Math.Min(rank, PlayerRankTable.LastSharedRank), photonViewId,
        killCount, deathCount, assistKillCount, pointCaptureCount, id, headshotCount, playfabId, newId,
        Pack(idWeaponUpgrades), Pack(idWeaponGrenadeUpgrades),
        perLifeKillCount, doubleKillCount, tripleKillCount, quadKillCount, rampageKillCount, knifeKillCount, grenadeKillCount, firstKillCount,
        avatarId,
        Pack(killWeapons.Keys), Pack(killWeapons.Values),
        Pack(weaponsCharmsDict.Keys), Pack(weaponsCharmsDict.Values),
        Pack(weaponsSkinsDict.Keys), Pack(weaponsSkinsDict.Values),
        BattleSeasonLevelUp,
        TshirtSkinID, PantsSkinID, GlassesSkinID, GlovesSkinID, MaskSkinID,
        firstBlood, BattleTitle, BattleTitleDescription, addLeagueOnWin, removeLeagueOnLoose, leagueScores,
    ];

    /// <summary>Takes over all values that were sent; the rest stays as it is.</summary>
    /// <returns>False, with nothing changed, when this is no record.</returns>
    public bool Deserialize(object?[] data)
    {
        if (!IsRecord(data))
            return false;

        name = data[0] is string told ? OthersWords.Name(told) : null;
        team = Int(1);
        vip = (bool)data[2]!;
        // The highest that is sent may stand for the one that is known.
        if (Int(3) != Math.Min(rank, PlayerRankTable.LastSharedRank))
            rank = Int(3);
        photonViewId = Int(4);
        killCount = Int(5);
        deathCount = Int(6);
        assistKillCount = Int(7);
        pointCaptureCount = Int(8);
        id = Int(9);
        headshotCount = Int(10);
        playfabId = (string?)data[11];
        newId = Int(12);
        FillWeaponsFromObjects(List(13), List(14));
        perLifeKillCount = Int(15);
        doubleKillCount = Int(16);
        tripleKillCount = Int(17);
        quadKillCount = Int(18);
        rampageKillCount = Int(19);
        knifeKillCount = Int(20);
        grenadeKillCount = Int(21);
        firstKillCount = Int(22);
        avatarId = Int(23);
        Fill(killWeapons, 24);
        Fill(weaponsCharmsDict, 26);
        Fill(weaponsSkinsDict, 28);
        BattleSeasonLevelUp = Int(30);
        if (data.Length == ShortWireLength)
            return true;

        TshirtSkinID = Int(31);
        PantsSkinID = Int(32);
        GlassesSkinID = Int(33);
        GlovesSkinID = Int(34);
        MaskSkinID = Int(35);
        firstBlood = (bool)data[36]!;
        BattleTitle = Line(37);
        BattleTitleDescription = Line(38);
        addLeagueOnWin = Int(39);
        removeLeagueOnLoose = Int(40);
        leagueScores = Int(41);
        return true;

        int Int(int slot) => (int)data[slot]!;

        string? Line(int slot) => data[slot] is string told ? OthersWords.Line(told) : null;

        IEnumerable<int> List(int slot) => ((object?[])data[slot]!).Cast<int>();

        void Fill(Dictionary<int, int> map, int slot)
        {
            map.Clear();
            foreach (var (key, value) in List(slot).Zip(List(slot + 1)))
                map[key] = value;
        }
    }

    private static object?[] Pack(IEnumerable<int> numbers) => [.. numbers.Take(LongestList).Cast<object?>()];

    private static bool IsRecord(object?[] data)
    {
        if (data.Length is not (ShortWireLength or WireLength))
            return false;
        for (var i = 0; i < data.Length; i++)
        {
            var fits = Pattern[i] switch
            {
                null => data[i] is null or string,
                object?[] => data[i] is object?[] { Length: <= LongestList } list && Array.TrueForAll(list, static item => item is int),
                int => data[i] is int number && IsPossible(i, number),
                var sample => data[i]?.GetType() == sample.GetType(),
            };
            if (!fits)
                return false;
        }
        return true;
    }

    private static bool IsPossible(int slot, int number) => slot switch
    {
        // Rank, character, participant, face and clothes are ids.
        3 or 4 or 9 or 12 or 23 or (>= 31 and <= 35) => true,
        // The league score falls after some matches, but never below 0.
        39 or 40 => number is >= -MostLeague and <= MostLeague,
        41 => number is >= 0 and <= MostLeague,
        _ => number is >= 0 and <= MostCounted,
    };
}
