using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>Tells what the player has just learnt, and goes by itself.</summary>
public sealed class SkillUpDialog : ConfirmationDialog
{
    public Image[] coloredBg = [];
    public Image? skillIconBG, skillIcon;
    public Label? nameField, infoField;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly PlayerSkillsSettings playerSkillsSettings = null!;

    /// <param name="data">The skill's id, the level from 0, and what it does.</param>
    public override void InitWithData(object? data)
    {
        base.InitWithData(data);
        if (data is not object[] told || told is not [int skill, int level, string effect, ..])
            return;
        var setting = playerSkillsSettings.GetSkillSetting(skill);
        skillIcon?.Sprite = SkillWords.PictureOf(skill);
        nameField.Write(localeService.Format("ids_damage_skill_data", SkillWords.NameOf(skill, setting, localeService), level + 1));
        infoField.Write(effect);
        foreach (var ground in coloredBg)
            ground.Color = setting.SkillColor.WithAlpha(ground.Color.A);
        if (skillIconBG is null)
            return;
        skillIconBG.Owner.SetActive(setting.OutlineColor.A > 0);
        (skillIconBG.Sprite, skillIconBG.Color) = (SkillWords.PictureOf(skill), setting.OutlineColor);
    }
}
