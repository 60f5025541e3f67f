using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>An icon of the <see cref="ItemSkillManager"/>. A click explains it.</summary>
public sealed class SkillItem : Component
{
    /// <summary>A <see cref="PopupController"/>.</summary>
    public SceneObject? popupPrefab;

    public Image? skillIcon;
    public Label? additionalInfoText;

    /// <summary>Holds the text, where it has a ground of its own.</summary>
    public SceneObject? additionalInfoObject;

    public SceneObject? popupPosition;
    public Image? outline;

    private SkillInfo? info;
    private string additionalInfo = "";
    private PopupController? currentPopup;

    public void Init(SkillInfo skill, string extra)
    {
        (info, additionalInfo) = (skill, extra);
        DisableOutline();
        skillIcon?.Sprite = skill.icon;
        additionalInfoText.Write(extra);
        (additionalInfoObject ?? additionalInfoText?.Owner)?.SetActive(extra.Length > 0);
    }

    public void ShowSkillInfo()
    {
        if (currentPopup.Exists() || info is null || popupPrefab is null || popupPosition is null)
            return;
        currentPopup = popupPrefab.Copy(popupPosition.Transform).Get<PopupController>();
        if (currentPopup is null)
            return;
        currentPopup.OnShowStarted.Add(EnableOutline);
        currentPopup.OnHideStarted.Add(DisableOutline);
        currentPopup.Transform.MoveToFront();
        currentPopup.Init(additionalInfo.Length == 0 ? info.description : additionalInfo + "\n\n" + info.description, info.icon, PivotPosition.BottomCenter, isDestroyAfterHide: true);
        currentPopup.Show();
    }

    public void EnableOutline() => outline?.Enabled = true;

    public void DisableOutline() => outline?.Enabled = false;
}
