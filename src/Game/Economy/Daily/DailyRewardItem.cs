using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>One day with what it brings.</summary>
public sealed class DailyRewardItem : DIBehaviour
{
    private const float TodaySize = 1.02f, StampSize = 1.8f;

    public RewardFace? face;

    /// <summary>On a day that the player has taken.</summary>
    public SceneObject? taken_icon;

    /// <summary>Around the day that waits to be taken.</summary>
    public SceneObject? can_take_bg;

    public Label? day_txt;

    /// <summary>Paler once the day is over.</summary>
    public CanvasGroup? content;

    [Inject] private readonly ILocaleService locale_service = null!;

    /// <param name="day">Of the cycle, from 1.</param>
    /// <param name="pack">What it brings.</param>
    /// <param name="isCurrent">It is today.</param>
    /// <param name="gotRewards">Today's has been taken.</param>
    public void Init(int day, DailyRewardPack pack, bool isCurrent, bool gotRewards)
    {
        var canBeTaken = isCurrent && !gotRewards;
        var isTaken = !canBeTaken && day <= UserDBManager.user.Current.currentDayForReward;
        day_txt.Write(locale_service.Format("ids_day_number", day));
        face?.Show(pack.commonReward);
        can_take_bg?.SetActive(canBeTaken);
        taken_icon?.SetActive(isTaken);
        content?.Alpha = isTaken ? 0.4f : 1;
        Tween.Stop(Transform);
        Transform.TweenScale(canBeTaken ? TodaySize : 1, 0.3f, Ease.OutBack, delay: canBeTaken ? 0.2f : 0);
    }

    /// <summary>Shows that the day has been taken just now.</summary>
    public void Stamp()
    {
        if (taken_icon is null)
            return;
        taken_icon.Transform.LocalScale = new System.Numerics.Vector3(StampSize);
        taken_icon.Transform.TweenScale(1, 0.22f, Ease.InCubic);
    }
}
