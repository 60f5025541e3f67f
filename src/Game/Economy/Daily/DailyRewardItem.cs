using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>One day with what it brings.</summary>
public sealed class DailyRewardItem : DIBehaviour
{
    /// <summary>On a day that the player has taken.</summary>
    public SceneObject? taken_icon;

    /// <summary>Around the day that has just begun.</summary>
    public SceneObject? can_take_bg;

    public Label? day_txt, count_txt;
    public Image? simple_icon;
    public CanvasGroup? content;

    [Inject] private readonly ILocaleService locale_service = null!;

    /// <param name="day">From 1.</param>
    /// <param name="reward">What it brings.</param>
    /// <param name="today">The last day that has begun.</param>
    /// <param name="isNew">It has begun just now.</param>
    public void Init(int day, RewardPack reward, int today, bool isNew)
    {
        var isCurrent = isNew && day == today;
        var isTaken = !isCurrent && day <= today;
        day_txt.Write(string.Format(CultureInfo.InvariantCulture, locale_service.GetString("ids_day_number"), day));
        count_txt.Write(string.Create(CultureInfo.InvariantCulture, $"x{reward.count}"));
        simple_icon?.Sprite = reward.GetIconInfo().item_icon;
        taken_icon?.SetActive(isTaken);
        can_take_bg?.SetActive(isCurrent);
        content?.Alpha = isTaken ? 0.4f : 1;
        if (isCurrent)
            Transform.TweenScale(1.06f, 0.4f, Ease.OutBack, delay: 0.3f);
    }
}
