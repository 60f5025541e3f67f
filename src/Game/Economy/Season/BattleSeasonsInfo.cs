using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>The season's level and what is missing to the next one, in the lobby and in the match. There it also tells of a new level.</summary>
public sealed class BattleSeasonsInfo : DIBehaviour
{
    private const float GrowSeconds = 0.35f;

    /// <summary>Which of the two places this one stands in.</summary>
    public bool is_game_screen_instance, is_lobby_instance;

    /// <summary>The bar and its fill, which grows in width.</summary>
    public RectTransform? progress_bg, progress_img;

    public Label? level_label;

    /// <summary>Its text takes the kills made in the level and those that it needs.</summary>
    public LocalizedItem? kills_count_label;

    /// <summary>There is a new level, and what it means.</summary>
    public SceneObject? glow_icon, additional_lobby_info;

    /// <summary>Without the pass, with it, and with the larger one.</summary>
    public SceneObject? common_icon, premium_icon, diamond_icon;

    public Color common_bar_color, premium_bar_color, diamond_bar_color;

    [Inject] private readonly IPlayerDataService player_data_service = null!;

    private Tween? growing;

    public void UpdateProgress()
    {
        var (user, season) = (UserDBManager.user.Current, BattleSeasonSetting.Instance);
        var condition = season.GetSeasonConditionByResult(user.battle_season_kills) ?? season.Levels[^1];
        var before = season.GetPrevSeasonConditionKillCount(condition);
        var (kills, needed) = (user.battle_season_kills - before, condition.killsCount - before);
        // Nothing comes after the last level.
        var isLast = user.battle_season_level >= season.Levels[^1].level;
        if (isLast)
            kills = needed;
        kills_count_label?.Owner.SetActive(!isLast);
        level_label.Write(user.battle_season_level.ToString(CultureInfo.InvariantCulture));
        if (kills_count_label is not null)
        {
            kills_count_label.values = [kills.ToString(CultureInfo.InvariantCulture), needed.ToString(CultureInfo.InvariantCulture)];
            kills_count_label.ApplyLocalizedString();
        }
        Get<CanvasGroup>()?.Alpha = user.isBattleTutorialFinished ? 1 : 0;
        ShowPass(user);
        UpdateProgressView(kills, needed);
    }

    /// <summary>Handles a new level inside a match: shows the player a badge, and counts it in the player's record.</summary>
    public void ProcessGameMode()
    {
        if (GameModeManager.CurrentGameMode is not { } mode)
            return;
        var badge = UserDBManager.user.Current switch
        {
            { season_vip_status: false } => PlayerPlayingEvent.NewUsualBattleSeasonLevel,
            { season_vip_plus_status: false } => PlayerPlayingEvent.NewPremiumBattleSeasonLevel,
            _ => PlayerPlayingEvent.NewPremiumPlusBattleSeasonLevel,
        };
        if (World.Find<CameraController>()?.Character is { } character)
            NamedEvents.Execute(character, CharacterEvents.PlayerPlaying, badge, null);
        mode.GetOwnerPlayer()?.AddBadgeCount(badge);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        var user = UserDBManager.user.Current;
        // Zombies don't count.
        if (is_game_screen_instance && (!user.isBattleTutorialFinished || GameModeManager.CurrentGameMode is ZombieGameMode))
        {
            Owner.SetActive(false);
            return;
        }
        if (user.battle_season_level <= 0)
        {
            user.battle_season_level = 1;
            user.Save();
        }
        Subscribe(NotificationType.BattleSeasonNewKill, (_, _) => UpdateProgress());
        Subscribe(NotificationType.OnGetNewBattleSeasonLevel, (_, _) => OnGetNewBSLevel());
        Subscribe(NotificationType.OnGetBattleSeasonVip, (_, _) => UpdateProgress());
        player_data_service.CheckSeasonLevel();
        ShowNewLevel(user.is_new_season_level);
        UpdateProgress();
    }

    private void OnGetNewBSLevel()
    {
        if (is_game_screen_instance)
            ProcessGameMode();
        ShowNewLevel(true);
        UpdateProgress();
    }

    private void ShowNewLevel(bool isNew)
    {
        glow_icon?.SetActive(isNew);
        additional_lobby_info?.SetActive(isNew && is_lobby_instance);
    }

    private void ShowPass(UserRecord user)
    {
        var (hasPass, hasPlus) = (user.season_vip_status, user.season_vip_plus_status);
        common_icon?.SetActive(!hasPass);
        premium_icon?.SetActive(hasPass && !hasPlus);
        diamond_icon?.SetActive(hasPass && hasPlus);
        if (progress_img?.Get<Image>() is { } fill)
            fill.Color = !hasPass ? common_bar_color : hasPlus ? diamond_bar_color : premium_bar_color;
    }

    /// <summary>The bar grows to its new width, and starts anew from the left in a new level.</summary>
    private void UpdateProgressView(int current, int max)
    {
        if (progress_bg is null || progress_img is null)
            return;
        var share = (float)Math.Min(current, max) / max;
        var from = progress_bg.Size.X > 0 ? progress_img.Size.X / progress_bg.Size.X : 0;
        growing?.Stop();
        // The background's width is known once it has been laid out.
        growing = Tween.Value(this, from > share ? 0 : from, share, GrowSeconds, part => progress_img.SetSize(0, progress_bg.Size.X * part), Ease.OutCubic);
    }
}
