using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Arsenal;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>The player's name, rank and achievements.</summary>
public sealed class StatsScreen : BaseViewController
{
    public Label? playerName;

    public Image? rankIcon;
    public Label? rankName, ratingLeftText;

    /// <summary>From 0 to 1.</summary>
    public Slider? rankProgress;

    public Label? killsStatsField, deathsStatsField, winsStatsField, headshotsStatsField, playTimeStatsField;

    /// <summary>Kills for each death, wins for each loss, and matches.</summary>
    public Label? killsMainField, winsMainField, gamesMainField;

    public Label? favorWeaponField, favorWeaponInfo;
    public Image? favorWeaponIcon;

    /// <summary>Id of the weapon shown for a player without kills.</summary>
    public int defaultFavorWeaponId;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IPlayerDataService playerDataService = null!;

    /// <summary>With one digit. Without a second one the first stands for itself.</summary>
    public static string Ratio(int count, int of) => Number((double)count / Math.Max(of, 1), "f1");

    public void OnBackClick()
    {
        UISoundType.DefaultButtonClick.Play();
        CloseItself(instant: true);
    }

    public override void OnEscape() => OnBackClick();

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        var player = playerDataService;
        playerName.Write(player.PlayerName);
        ShowRank(player.Rank, player.Rating);
        killsStatsField.Write(Number(player.KillsCount));
        deathsStatsField.Write(Number(player.DeathsCount));
        winsStatsField.Write(Number(player.WinsCount));
        headshotsStatsField.Write(Number(player.KillsCount > 0 ? 100.0 * player.HeadshotsCount / player.KillsCount : 0, "f0") + "%");
        playTimeStatsField.Write(Duration(player.PlayTime));
        killsMainField.Write(Ratio(player.KillsCount, player.DeathsCount));
        winsMainField.Write(Ratio(player.WinsCount, player.LooseCount));
        gamesMainField.Write(Number(player.GamePlayCount));
        ShowWeapon(player.WeaponsKills);
        Subscribe(NotificationType.PlayFabUpdateName, (_, sent) => playerName.Write(sent?.GetData as string ?? player.PlayerName));
        GiveWayToParty(() => CloseItself(instant: true));
    }

    private static string Number(double number, string format = "0") => number.ToString(format, CultureInfo.InvariantCulture);

    private void ShowRank(int rank, int rating)
    {
        rankIcon?.Sprite = RankIcons.Instance.GetSpriteByRank(rank);
        rankName.Write(localeService.GetString($"ids_rank{rank}"));
        var next = rank < DBManager.playerRankTable.GetMaxRank() ? DBManager.playerRankTable.GetRecordById<PlayerRankRecord>(rank + 1) : null;
        rankProgress?.NormalizedValue = DBManager.playerRankTable.GetProgress(rank, rating);
        ratingLeftText.Write(next is null ? "" : localeService.Format("ids_to_next_rank", next.raiting - rating));
    }

    private string Duration(long seconds)
    {
        var time = TimeSpan.FromSeconds(Math.Max(0, seconds));
        return time.Days > 0 ? localeService.Format("ids_time_count3", time.Days, time.Hours)
            : time.Hours > 0 ? localeService.Format("ids_time_count2", time.Hours, time.Minutes)
            : localeService.Format("ids_time_count", time.Minutes, time.Seconds);
    }

    private void ShowWeapon(Dictionary<int, int> kills)
    {
        var id = kills.Count > 0 ? kills.MaxBy(weapon => weapon.Value).Key : defaultFavorWeaponId;
        if (DBManager.weaponTable.GetRecordById<WeaponRecord>(id)?.weaponUpgrades.FirstOrDefault()?.itemRecord is not { } item)
            return;
        var look = ItemLook.Of(item, localeService);
        favorWeaponField.Write(look.Name);
        favorWeaponInfo.Write(localeService.GetItemDescription(item));
        favorWeaponIcon?.Sprite = look.Icon;
    }
}
