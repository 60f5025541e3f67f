using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>Lets a button open a bubble about the thing it is part of.</summary>
public sealed class Popup : Component
{
    /// <summary>A locale id, or the text itself.</summary>
    public string description = "";

    public Sprite? icon;
    public PivotPosition pivotPosition;
    public PopupController? popupPrefab;

    /// <summary>Where the bubble hangs.</summary>
    public RectTransform? pivot;

    [Inject] private ILocaleService? localeService = null;

    private PopupController? currentPopup;

    /// <summary>Does nothing while the bubble is there.</summary>
    public void OnShowPopup()
    {
        if (currentPopup.Exists() || !popupPrefab.Exists())
            return;
        currentPopup = popupPrefab.Copy(pivot ?? Transform);
        currentPopup.Transform.MoveToFront();
        currentPopup.Init(GetLocalizedString(description), icon, pivotPosition, true);
        currentPopup.Show();
    }

    public string GetLocalizedString(string value)
    {
        if (localeService is null)
            App.Inject(this);
        var text = localeService!.GetString(value);
        return text.Length == 0 ? value : text;
    }
}
