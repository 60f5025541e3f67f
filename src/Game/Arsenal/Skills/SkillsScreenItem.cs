using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>A skill with the level that can be learnt next.</summary>
public sealed class SkillsScreenItem : DIBehaviour
{
    private const string GrayScale = "_GrayScale";

    public Label? nameField, infoField, levelField;

    /// <summary>Holds a star for each level.</summary>
    public SceneObject? starsContainer;

    /// <summary>Shown while nothing of it is learnt.</summary>
    public SceneObject? blockPanel;

    /// <summary>Shown while the effect is that of a level still to be learnt.</summary>
    public SceneObject? nextMark;

    public SceneObject? buyButton, rankButton;
    public Label? buyButtonField, rankButtonField;
    public Image? priceIcon, rankIcon, skillIconBG, skillIcon;

    /// <summary>Take the skill's colour, as strongly as the template paints them.</summary>
    public Image[] coloredBg = [];

    [Inject] private readonly PlayerSkillsSettings playerSkillsSettings = null!;
    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IPlayerDataService playerDataService = null!;

    private int skillSettingId;
    private SkillSetting? skillSetting;

    private int BoughtLevel => playerSkillsSettings.BoughtSkillsList.skills.Find(skill => skill.skillId == skillSettingId)?.boughtLevel ?? -1;

    /// <param name="index">The skill's id.</param>
    public void InitSkillItem(int index)
    {
        if (index >= playerSkillsSettings.SkillsCount)
        {
            Log.Error("settingId >= playerSkillsSettings.SkillsCount");
            return;
        }
        (skillSettingId, skillSetting) = (index, playerSkillsSettings.GetSkillSetting(index));
        var stars = starsContainer?.GetAllInChildren<SkillsScreenItemStar>().ToArray() ?? [];
        if (stars.Length != skillSetting.LevelsCount)
        {
            Log.Error("starsItems.Count != skillSetting.LevelsCount");
            return;
        }
        var bought = BoughtLevel;
        for (var i = 0; i < stars.Length; i++)
            stars[i].SetStatus(bought >= i);
        nameField.Write(SkillWords.NameOf(index, skillSetting, localeService));
        levelField.Write(localeService.Format("ids_level1", bought + 1, skillSetting.LevelsCount));
        ShowPicture(index, skillSetting, isLearnt: bought >= 0);
        var isComplete = bought + 1 >= skillSetting.LevelsCount;
        var shown = skillSetting.GetSkillLevel(isComplete ? bought : bought + 1);
        infoField.Write(SkillWords.EffectOf(shown, isComplete, playerSkillsSettings, localeService));
        nextMark.SafeSetActive(!isComplete);
        ShowOffer(shown, isComplete);
    }

    public void OnRankButtonClick()
    {
        if (skillSetting is null || BoughtLevel + 1 >= skillSetting.LevelsCount)
            return;
        Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.RankRequired(localeService, skillSetting.GetSkillLevel(BoughtLevel + 1).RequiredRank));
    }

    public void OnBuyButtonClick()
    {
        UISoundType.DefaultButtonClick.Play();
        var wanted = BoughtLevel + 1;
        if (skillSetting is null || wanted >= skillSetting.LevelsCount)
            return;
        var (currency, price) = PriceOf(skillSetting.GetSkillLevel(wanted));
        new Purchase(currency, price, () => BoughtLevel + 1 == wanted, () => Learn(wanted)).Start(playerDataService, () => OnLearnt(wanted));
    }

    private static (MoneyType Currency, int Price) PriceOf(SkillLevel level) => level switch
    {
        { SoftPrice: > 0 and var cash } => (MoneyType.SoftCurrency, cash),
        { GoldPrice: > 0 and var gold } => (MoneyType.HardCurrency, gold),
        _ => (MoneyType.None, 0),
    };

    private void ShowPicture(int index, SkillSetting setting, bool isLearnt)
    {
        foreach (var ground in coloredBg)
            ground.Color = setting.SkillColor.WithAlpha(ground.Color.A);
        blockPanel.SafeSetActive(!isLearnt);
        if (skillIconBG is not null)
        {
            skillIconBG.Owner.SetActive(setting.OutlineColor.A > 0);
            (skillIconBG.Sprite, skillIconBG.Color) = (SkillWords.PictureOf(index), setting.OutlineColor);
        }
        if (skillIcon is null)
            return;
        skillIcon.Sprite = SkillWords.PictureOf(index);
        skillIcon.Material = skillIcon.Material?.OwnCopy();
        skillIcon.Material?.SetNumber(GrayScale, isLearnt ? 0 : 1);
    }

    private void ShowOffer(SkillLevel level, bool isComplete)
    {
        var isTooEarly = !isComplete && playerDataService.Rank < level.RequiredRank;
        buyButton.SafeSetActive(!isComplete && !isTooEarly);
        rankButton.SafeSetActive(isTooEarly);
        rankIcon?.Sprite = RankIcons.Instance.GetSpriteByRank(level.RequiredRank);
        rankButtonField.Write(localeService.Format("ids_rank_num", level.RequiredRank));
        var (currency, price) = PriceOf(level);
        buyButtonField.Write(price.ToString(CultureInfo.InvariantCulture));
        if (priceIcon is not null)
            (priceIcon.Sprite, priceIcon.Color) = (ResourcesConfigs.Instance.GetIconByType(currency), ResourcesConfigs.Instance.GetColorByType(currency));
    }

    private void Learn(int level)
    {
        playerSkillsSettings.AddBoughtSkills(skillSettingId, level);
        var user = UserDBManager.user.Current;
        user.boughtSkills = playerSkillsSettings.BoughtSkillsJson;
        user.Save();
    }

    private void OnLearnt(int level)
    {
        var effect = SkillWords.EffectOf(playerSkillsSettings.GetSkillSetting(skillSettingId).GetSkillLevel(level), isBought: true, playerSkillsSettings, localeService);
        App.Instance.Dispatch(
            NotificationType.ShowView,
            ShowViewNotificationParams.Get(ViewName.SkillUpConfirmation, ViewCreationOptions.None, new object[] { skillSettingId, level, effect }));
        if (this.Exists())
            InitSkillItem(skillSettingId);
    }
}
