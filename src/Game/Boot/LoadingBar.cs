using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Boot;

/// <summary>Glides towards the boot's progress, and asks what the boot has to ask.</summary>
public sealed class LoadingBar : DIBehaviour
{
    public Label? loadingPercentage;
    public Image? loadingProgressBar;

    /// <summary>Percentage points a second, 1 to 100.</summary>
    public float loadingProgressBarSpeed = 50;

    public SceneObject? alertWindow;
    public CanvasGroup? alertCanvasGroup;
    public Button? alertButtonOK;
    public Label? alertButtonOKText;
    public Button? alertButtonNo;
    public Label? alertButtonNoText;
    public Button? alertButtonYes;
    public Label? alertButtonYesText;
    public Label? alertTitle;
    public Label? alertInfo;

    /// <summary>Holds the first of a family of numbered tips.</summary>
    public SceneObject? offer;

    [Inject] private readonly ILocaleService localeService = null!;

    private float _loadingProgress;
    private float currentProgress;
    private int shownPercentage = -1;

    /// <summary>An alert waits for the player.</summary>
    public bool IsAsking => alertWindow!.IsActive;

    public void SetLoadingProgress(float progress)
    {
        if (progress < _loadingProgress)
            Log.Error("<color=red>Next progress can't be less then current progress!</color>");
        _loadingProgress = Math.Clamp(progress, 0, 1);
    }

    /// <summary>Until the bar shows what was reported.</summary>
    public IEnumerator WaitForProgress()
    {
        while (currentProgress < _loadingProgress)
            yield return null;
    }

    public void ShowAlert(string title, string info)
    {
        alertWindow!.SetActive(true);
        alertTitle!.Text = title;
        alertInfo!.Text = info;
    }

    /// <param name="okCallback">Without one the button does nothing.</param>
    public void ShowAlert(string title, string info, string okText, Action? okCallback)
    {
        ShowAlert(title, info);
        ShowButtons(isPair: false);
        SetButton(alertButtonOK!, alertButtonOKText!, okText, okCallback);
    }

    /// <param name="callback">Called with true for no and false for yes, and the data.</param>
    public void ShowAlert(string title, string info, string noText, string yesText, Action<bool, object?>? callback, object? data)
    {
        ShowAlert(title, info);
        ShowButtons(isPair: true);
        SetButton(alertButtonNo!, alertButtonNoText!, noText, callback is null ? null : () => callback(true, data));
        SetButton(alertButtonYes!, alertButtonYesText!, yesText, callback is null ? null : () => callback(false, data));
    }

    /// <summary>Something to read for the second half of the way, another one at each start.</summary>
    public void ShowOffer()
    {
        if (offer?.Get<LocalizedItem>() is { } tip)
        {
            var family = tip.stringId.TrimEnd([.. "0123456789"]);
            tip.stringId = $"{family}{URandom.core.Range(1, localeService.GetStrings(family).Length + 1)}";
        }
        offer?.SetActive(true);
    }

    /// <summary>The bar is silent.</summary>
    public void ResetLoadingSound() { }

    protected override void OnAppInitialized()
    {
        _loadingProgress = currentProgress = 0;
        // A part of the sign, which is kept with all below it.
        World.Keep(Owner);
    }

    protected override void OnFrame()
    {
        if (IsAsking && alertButtonOK!.Owner.IsActive && (Input.TakePress(Key.Enter) || Input.TakePress(Key.KeypadEnter) || Input.TakePress(Key.Escape)))
            alertButtonOK.Click();
        currentProgress = Math.Min(_loadingProgress, currentProgress + Time.Delta * loadingProgressBarSpeed * 0.01f);
        loadingProgressBar!.FillAmount = currentProgress;
        var percentage = (int)MathF.Round(currentProgress * 100, MidpointRounding.ToEven);
        if (percentage == shownPercentage)
            return;
        shownPercentage = percentage;
        loadingPercentage!.Text = $"{percentage}%";
    }

    private void ShowButtons(bool isPair)
    {
        alertButtonOK!.Owner.SetActive(!isPair);
        alertButtonNo!.Owner.SetActive(isPair);
        alertButtonYes!.Owner.SetActive(isPair);
    }

    private void SetButton(Button button, Label label, string text, Action? callback)
    {
        label.Text = text;
        button.OnClick.RemoveAll();
        if (callback is null)
            return;
        button.OnClick.Add(() =>
        {
            callback();
            alertWindow!.SetActive(false);
        });
    }
}
