using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Match;

/// <summary>Counts what the local player does towards one title in a match.</summary>
/// <param name="title">The title to be earned.</param>
/// <param name="currentCount">How much of it was done before.</param>
/// <param name="shots">How often the player has fired.</param>
public sealed class BattleStatsSession(BattleTitle title, int currentCount = 0, int shots = 0)
{
    private int killsInRow;
    private double lastDeath = Time.Now;

    private BattleTitleType Type => title.titleType;

    public bool IsCompleted => Type switch
    {
        BattleTitleType.Headshots => HeadshotShare > 0.5f,
        BattleTitleType.TimeAlive => Alive.TotalSeconds >= title.count,
        BattleTitleType.LessInventoryPrice or BattleTitleType.FootstepsCountL => currentCount < title.count,
        _ => currentCount >= title.count,
    };

    /// <summary>
    /// Goes on counting after the title is earned, because its text tells the total of the match. A title for one life stops, so that it isn't lost
    /// with that life.
    /// </summary>
    public bool NeverRests => Type switch
    {
        BattleTitleType.Headshots or BattleTitleType.AvgDamage or BattleTitleType.TimeAlive => true,
        BattleTitleType.LessInventoryPrice or BattleTitleType.GrossInventoryPrice or BattleTitleType.Rating or BattleTitleType.FootstepsCountL => false,
        _ => title.titlePeriod == BattleTitlePeriod.PerMatch,
    };

    private float HeadshotShare => shots > 0 ? (float)currentCount / shots : 0;

    private TimeSpan Alive => TimeSpan.FromSeconds(Time.Since(lastDeath));

    /// <summary>How much of the title's deeds a participant's record shows; 0 for deeds that records don't hold.</summary>
    public static int Count(BattleTitle title, PlayerGameInfo info) => title.titleType switch
    {
        BattleTitleType.Kills => info.killCount,
        BattleTitleType.HeadshotKills => info.headshotCount,
        BattleTitleType.FirstBlood => info.firstBlood ? 1 : 0,
        BattleTitleType.ClassKills => info.killWeapons.Where(kills => ClassOf(kills.Key) == title.targetTypeClass).Sum(static kills => kills.Value),
        BattleTitleType.Deathes => info.deathCount,
        BattleTitleType.Assist => info.assistKillCount,
        _ => 0,
    };

    /// <summary>
    /// Title and description as they go into a record: ids and numbers, which each client shows in its own language by <see cref="BattleTitle.Say"/>.
    /// </summary>
    public (string Title, string Description) GetTitle() => (title.idsTitleString, string.Create(CultureInfo.InvariantCulture, $"{title.idsDescriptionString} {Type switch
    {
        BattleTitleType.TimeAlive => Alive.ToString(@"\:mm\:ss", CultureInfo.InvariantCulture),
        BattleTitleType.Headshots => MathF.Round(HeadshotShare * 100),
        _ => (object)currentCount,
    }}"));

    public void Recieve(BattleTitleAction action, object? data)
    {
        switch (action)
        {
            case BattleTitleAction.Shot:
                shots++;
                break;
            case BattleTitleAction.Headshot when Type == BattleTitleType.Headshots:
            case BattleTitleAction.Death when Type == BattleTitleType.Deathes:
            case BattleTitleAction.Assist when Type == BattleTitleType.Assist:
            case BattleTitleAction.Footstep when Type is BattleTitleType.FootstepsCountG or BattleTitleType.FootstepsCountL:
                currentCount++;
                break;
            case BattleTitleAction.Kill:
                CountKill(data as object[]);
                break;
            case BattleTitleAction.Death when title.titlePeriod == BattleTitlePeriod.PerLife:
                Reset();
                break;
            case BattleTitleAction.Damage when Type == BattleTitleType.AvgDamage:
            case BattleTitleAction.UtilityDamage when Type == BattleTitleType.UtilityDamage:
            case BattleTitleAction.Exp when Type == BattleTitleType.Experience:
                currentCount += data as int? ?? 0;
                break;
            case BattleTitleAction.InvPrice when Type is BattleTitleType.LessInventoryPrice or BattleTitleType.GrossInventoryPrice:
            case BattleTitleAction.SetRating when Type == BattleTitleType.Rating:
                currentCount = data as int? ?? currentCount;
                break;
        }
    }

    public override string ToString() => FormattableString.Invariant(
        $"<color='blue'>{title.idsTitleString}</color>: {IsCompleted} ({currentCount}/{title.count}) {(float)currentCount / title.count}");

    private void Reset() => (currentCount, shots, killsInRow, lastDeath) = (0, 0, 0, Time.Now);

    private void CountKill(object[]? data)
    {
        switch (Type)
        {
            case BattleTitleType.Kills:
            case BattleTitleType.HeadshotKills when data is [_, _, true]:
            case BattleTitleType.FirstBlood when data is [false, ..]:
            case BattleTitleType.ClassKills when data is [_, int weapon, ..] && ClassOf(weapon) == title.targetTypeClass:
                currentCount++;
                break;
            case BattleTitleType.MostFourKill:
                CountInRow(4);
                break;
            case BattleTitleType.Aces:
                CountInRow(5);
                break;
        }
    }

    private void CountInRow(int length)
    {
        killsInRow = (killsInRow + 1) % length;
        if (killsInRow == 0)
            currentCount++;
    }

    private static WeaponClass? ClassOf(int upgrade) =>
        DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(upgrade)?.weaponRecord?.WeaponClass;
}
