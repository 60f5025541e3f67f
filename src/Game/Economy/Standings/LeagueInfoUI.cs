using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>One league with what it adds to the pay of a match.</summary>
public sealed class LeagueInfoUI : Component
{
    public Label? m_title;
    public Label? m_score;
    public Image? m_image;
    public Image? m_glow;

    /// <summary>{0} is the score that the league begins at, {1} that of the next one.</summary>
    public string formatScore = "{0}+";

    /// <summary>One for each currency that can be shown.</summary>
    public BonusesInfoUI[] m_bonuses = [];

    /// <param name="info">Null hides the bonuses and leaves the rest.</param>
    /// <param name="drawBetween">Also tells the score at which the next league begins.</param>
    public void SetLeague(LeaguesSettings.LeagueInfo? info, bool drawBetween)
    {
        foreach (var entry in m_bonuses)
            entry.Setup(info?.GetLigueBonus ?? []);
        if (info is null)
            return;
        m_title.Write(LocaleService.Current!.GetString(info.GetIDName));
        var next = drawBetween ? LeaguesSettings.Instance.GetNextLeague(info.LigueScore)?.LigueScore : null;
        m_score.Write(string.Format(CultureInfo.InvariantCulture, formatScore, info.LigueScore, next));
        m_image?.Sprite = info.GetImage;
        m_glow?.Color = info.backGroundColor;
    }

    /// <summary>The bonus in one currency.</summary>
    public sealed class BonusesInfoUI
    {
        /// <summary>Hidden where the league adds none of it.</summary>
        public SceneObject? m_group;

        public Label? m_textValue;
        public string formatValue = "+{0}";
        public MoneyType moneyType;

        public void Setup(LeaguesSettings.LeagueInfo.LigueBonus[] bonuses)
        {
            var bonus = moneyType == MoneyType.None ? null : Array.FindLast(bonuses, one => one.GetMoneyType == moneyType);
            m_group?.SetActive(bonus is not null);
            if (bonus is not null)
                m_textValue.Write(string.Format(CultureInfo.InvariantCulture, formatValue, bonus.GetCount));
        }
    }
}
