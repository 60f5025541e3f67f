using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>The player's options. Each change holds at once and is kept.</summary>
public sealed partial class SettingsScreen : BaseViewController
{
    private const float SecondsBeforeTextures = 0.2f;

    public DropDown? languageDropdown, designDropdown, doubleTapDropdown;

    public VideoSettingsResolutionSliderItem? resolution_slider;

    public Toggle? microphoneToggle;

    [Inject] private readonly ILocaleService _localeService = null!;
    [Inject] private readonly GameSettings _gameSettings = null!;

    private OptionRow[] rows = [];

    /// <summary>Those that can be chosen, as <see cref="GameSettings.Language"/> knows them.</summary>
    private string[] languages = [];

    /// <summary>Filling the controls raises their events, which aren't the player's doing.</summary>
    private bool isFirstInit = true;

    public void OnMicrophoneChanged(bool isOn) => Change(() =>
    {
        if (!isOn || Platforms.Microphone.IsGranted)
        {
            _gameSettings.IsMicrophoneEnabled = isOn;
            return;
        }
        _gameSettings.IsMicrophoneEnabled = false;
        microphoneToggle?.SetWithoutEvent(false);
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.MicrophonePermissionDialog));
    });

    public void OnLanguageChanged(int index) => Change(() =>
    {
        var language = languages[index];
        _localeService.SetLanguage(language);
        _gameSettings.Language = language;
    });

    public void OnDesignChanged(int index) => Change(() => _gameSettings.BackgroundDesign = (BackgroundDesign)index);

    public void OnDoubleTapChanged(int index)
    {
        if (isFirstInit)
            return;
        var user = UserDBManager.user.Current;
        user.doubleTapAction = index;
        user.Save();
    }

    /// <summary>Runs on the app: a match that is found meanwhile closes this screen, and would begin with all input blocked.</summary>
    public void OnTexturesChosen() => App.Instance.StartRoutine(ApplyTextures());

    public void OnLibrariesChosen()
    {
        if (_gameSettings.IsUseBufferedLibraries)
            return;
        GlobalItemContainer.Flush();
        GlobalSkinContainer.Flush();
    }

    public void ShowControlsWindow()
    {
        UISoundType.DefaultButtonClick.Play();
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.VirtualControlsDialog, ViewCreationOptions.NoShroud));
    }

    public void OnLeaveGame()
    {
        UISoundType.DefaultButtonClick.Play();
        LeavePanel.Show();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        rows = [.. Owner.GetAllInChildren<OptionRow>(evenInactive: true).Where(row => row.option is not null)];
        foreach (var row in rows)
            row.Watch(value => Choose(row, value));
        resolution_slider?.ChangeEvent.Add(OnResolutionChanged);
        Subscribe(NotificationType.LanguageChanged, (_, _) => FillTranslated());
        // What the player hasn't chosen changes with it, where his graphics card needs that.
        Subscribe(NotificationType.OnGameResolutionChanged, (_, _) => MarkRows());
        Prepare();
    }

    private void Prepare()
    {
        isFirstInit = true;
        languages = [.. _localeService.SupportedLanguages.Where(language => _gameSettings.IsLanguageAvailable(language.Value)).Select(language => language.Key)];
        // Each language by its own name, since the player may not be able to read the present one.
        Fill(languageDropdown, languages.Select(language => _localeService.GetString($"ids_language_{_localeService.GetLanguageCode(language)}")), Array.IndexOf(languages, _localeService.CurrentLanguage));
        FillTranslated();
        microphoneToggle?.SetWithoutEvent(_gameSettings.IsMicrophoneEnabled && Platforms.Microphone.IsGranted);
        MarkRows();
        accountPanel?.SetActive(playFabService.AccountInfoLoaded);
        isFirstInit = false;
    }

    /// <summary>Lists whose texts follow the language.</summary>
    private void FillTranslated()
    {
        Fill(designDropdown, Enum.GetValues<BackgroundDesign>().Select(design => _localeService.GetString($"ids_design_{(int)design}")), (int)_gameSettings.BackgroundDesign);
        string[] actions = ["ids_dta_none", "ids_dta_weapon", "ids_dta_heal", "ids_dta_granade"];
        Fill(doubleTapDropdown, actions.Select(_localeService.GetString), UserDBManager.user.Current.doubleTapAction);
    }

    private static void Fill(DropDown? list, IEnumerable<string> texts, int chosen)
    {
        list?.ClearOptions();
        list?.AddOptions(texts);
        list?.SetWithoutEvent(Math.Max(0, chosen));
    }

    private void MarkRows()
    {
        foreach (var row in rows)
            row.Mark(_gameSettings.Get(row.option!));
        if (resolution_slider is { } resolution)
            resolution.SetValue(_gameSettings.ResolutionPercent is var share && share >= resolution.MinValue && share <= resolution.MaxValue ? share : resolution.MinValue);
    }

    private void Choose(OptionRow row, int value)
    {
        // A toggle tells its state again when the language changes.
        if (isFirstInit || _gameSettings.Get(row.option!) == value)
            return;
        UISoundType.DefaultButtonClick.Play();
        _gameSettings.Choose(row.option!, value);
        row.OnChosen.Invoke();
    }

    private void Change(Action store)
    {
        if (isFirstInit)
            return;
        UISoundType.DefaultButtonClick.Play();
        store();
    }

    private IEnumerator ApplyTextures()
    {
        const string Operation = "_gameSettings.ApplyTextureDetail";
        StartBlockingOperation(Operation);
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.WaitLoaderDialog, data: new object[] { "ids_loading" }));
        yield return Wait.Seconds(SecondsBeforeTextures);
        yield return App.Instance.StartRoutine(_gameSettings.ApplyTextureDetail(App.Instance));
        Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.WaitLoaderDialog, false));
        EndBlockingOperation(Operation);
    }

    private void OnResolutionChanged(float share) => Change(() =>
    {
        _gameSettings.ResolutionPercent = share;
        Dispatch(NotificationType.OnGameResolutionChanged, new NotificationParams(share));
    });
}
