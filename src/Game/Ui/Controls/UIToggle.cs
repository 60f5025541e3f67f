using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>Tells the state of the toggle on its object in words.</summary>
public sealed class UIToggle : DIBehaviour
{
    public int Index;

    /// <summary>Raised with <see cref="Index"/> when it is switched on, and again when the language changes while it is.</summary>
    public GameEvent<int> OnClick = new();

    public Color selectedColor = Color.White;
    public Color unselectedColor = Color.White;

    /// <summary>Locale ids.</summary>
    public string selectedText = "", unselectedText = "";

    public Label? statusText;

    [Inject] private ILocaleService? localeService = null;

    private bool IsOn => Get<Toggle>() is { IsOn: true };

    public void OnValueChanged(bool isOn)
    {
        ShowStatus(isOn);
        if (isOn)
            OnClick.Invoke(Index);
    }

    public void SetActive(bool isActive)
    {
        if (Get<Toggle>() is { } toggle)
            toggle.IsOn = isActive;
        OnValueChanged(isActive);
    }

    public string GetLocalizedString(string id)
    {
        if (localeService is null)
            App.Inject(this);
        var text = localeService!.GetString(id);
        return text.Length == 0 ? id : text;
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.LanguageChanged, OnLanguageChanged);
        ShowStatus(IsOn);
    }

    private void OnLanguageChanged(NotificationType type, NotificationParams? sent) => OnValueChanged(IsOn);

    private void ShowStatus(bool isOn)
    {
        if (!statusText.Exists())
            return;
        statusText.Text = GetLocalizedString(isOn ? selectedText : unselectedText);
        statusText.Color = isOn ? selectedColor : unselectedColor;
    }
}
