using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>Tells the version and the player's id. A click copies both for a letter to the support.</summary>
public sealed class VersionLine : DIBehaviour
{
    public Label? versionText;
    public SceneObject? versionPopupPrefab;
    public Sprite? versionPopupIcon;

    [Inject] private readonly ILocaleService localeService = null!;

    private PopupController? currentPopup;

    public void OnClickVersionText()
    {
        StringUtil.CopyToClipboard($"{versionText?.Text} {GameSettings.DeviceIdForSupport}");
        if (currentPopup.Exists() || !versionPopupPrefab.Exists())
            return;
        currentPopup = versionPopupPrefab.Copy(Transform).Get<PopupController>();
        if (currentPopup is null)
            return;
        currentPopup.Transform.MoveToFront();
        currentPopup.Init(localeService.GetString("ids_text_copied"), versionPopupIcon, PivotPosition.BottomCenter, true);
        currentPopup.Show();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        versionText.Write($"v{ApplicationSettings.Instance.appVersion} id{(PlayFabService.TryGetPlayFabId(out var id) ? id : "")}");
    }
}
