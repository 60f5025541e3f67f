using System.Collections;
using System.Runtime.CompilerServices;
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

    public Toggle? autoAimToggle, aimAssistToggle, bloodToggle, soundToggle, musicToggle, microphoneToggle, speakersToggle;

    /// <summary>Each holds a <see cref="UIToggle"/> for every value, which is its index.</summary>
    public SceneObject? shaderGroup, textureGroup, modelGroup, effectGroup, fpsGroup, charmPhysicsGroup, useSimpleCharacterGroup,
        use_libraries_group, weaponGlowGroup, staticWeaponGroup, lightingGroup, fullscreenGroup;

    [Inject] private readonly ILocaleService _localeService = null!;
    [Inject] private readonly GameSettings _gameSettings = null!;

    private Choice[] choices = [];

    /// <summary>Those that can be chosen, as <see cref="GameSettings.Language"/> knows them.</summary>
    private string[] languages = [];

    /// <summary>Filling the controls raises their events, which aren't the player's doing.</summary>
    private bool isFirstInit = true;

    public void OnAutoAimChanged(bool isOn) => Change(() => _gameSettings.IsAutoFireEnabled = isOn);

    public void OnAimAssistChanged(bool isOn) => Change(() => _gameSettings.IsAimAssistEnabled = isOn);

    public void OnBloodChanged(bool isOn) => Change(() => _gameSettings.IsBloodEnabled = isOn);

    public void OnSpeakersChanged(bool isOn) => Change(() => _gameSettings.IsSpeakersEnabled = isOn);

    public void OnSoundChanged(bool isOn) => Change(() =>
    {
        Dispatch(NotificationType.SetUISoundsEnabled, new NotificationParams(isOn));
        _gameSettings.IsSoundEnabled = isOn;
    });

    public void OnMusicChanged(bool isOn) => Change(() =>
    {
        Dispatch(NotificationType.SetUIMusicsEnabled, new NotificationParams(isOn));
        _gameSettings.IsMusicEnabled = isOn;
    });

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
        choices =
        [
            new(shaderGroup, () => (int)_gameSettings.ShaderDetail, ChangeShaders),
            new(textureGroup, () => (int)_gameSettings.TextureDetail, value => App.Instance.StartRoutine(ChangeTextures((QualityType)value))),
            new(modelGroup, () => (int)_gameSettings.ModelDetail, value => Tell(NotificationType.OnModelQualityChanged, (int)(_gameSettings.ModelDetail = (QualityType)value))),
            new(effectGroup, () => (int)_gameSettings.EffectDetail, value => Tell(NotificationType.OnEffectQualityChanged, (int)(_gameSettings.EffectDetail = (EffectDetailType)value))),
            new(fpsGroup, () => (int)_gameSettings.FPS, value =>
            {
                _gameSettings.FPS = (FPSType)value;
                _gameSettings.ApplyFPS();
            }),
            Flag(fullscreenGroup, () => _gameSettings.IsFullscreen, isOn => _gameSettings.IsFullscreen = isOn),
            Flag(charmPhysicsGroup, () => _gameSettings.IsCharmPhysicsEnabled, isOn => _gameSettings.IsCharmPhysicsEnabled = isOn),
            Flag(useSimpleCharacterGroup, () => _gameSettings.IsUseSimpleCharacter, isOn => PhotonPool.StaticUseSimpleCharacters(_gameSettings.IsUseSimpleCharacter = isOn)),
            Flag(use_libraries_group, () => _gameSettings.IsUseBufferedLibraries, KeepLibraries),
            Flag(weaponGlowGroup, () => _gameSettings.IsWeaponGlowEnabled, isOn => _gameSettings.IsWeaponGlowEnabled = isOn),
            Flag(staticWeaponGroup, () => _gameSettings.IsStaticWeaponEnabled, isOn => _gameSettings.IsStaticWeaponEnabled = isOn),
            Flag(lightingGroup, () => _gameSettings.IsRealtimeLightingEnabled, isOn => Tell(NotificationType.OnRealtimeLigthingChanged, _gameSettings.IsRealtimeLightingEnabled = isOn)),
        ];
        foreach (var choice in choices)
            foreach (var toggle in choice.Toggles)
                toggle.OnClick.Add(value => Choose(choice, value));
        resolution_slider?.ChangeEvent.Add(OnResolutionChanged);
        Subscribe(NotificationType.LanguageChanged, (_, _) => FillTranslated());
        Prepare();
    }

    private static Choice Flag(SceneObject? group, Func<bool> read, Action<bool> store, [CallerArgumentExpression(nameof(group))] string name = "") =>
        new(group, () => read() ? 1 : 0, value => store(value == 1), name);

    private void Prepare()
    {
        isFirstInit = true;
        languages = [.. _localeService.SupportedLanguages.Where(language => _gameSettings.IsLanguageAvailable(language.Value)).Select(language => language.Key)];
        // By their own names: whoever looks for his language may read no other.
        Fill(languageDropdown, languages.Select(language => _localeService.GetString($"ids_language_{_localeService.GetLanguageCode(language)}")), Array.IndexOf(languages, _gameSettings.Language));
        FillTranslated();
        autoAimToggle?.SetWithoutEvent(_gameSettings.IsAutoFireEnabled);
        aimAssistToggle?.SetWithoutEvent(_gameSettings.IsAimAssistEnabled);
        bloodToggle?.SetWithoutEvent(_gameSettings.IsBloodEnabled);
        soundToggle?.SetWithoutEvent(_gameSettings.IsSoundEnabled);
        musicToggle?.SetWithoutEvent(_gameSettings.IsMusicEnabled);
        speakersToggle?.SetWithoutEvent(_gameSettings.IsSpeakersEnabled);
        microphoneToggle?.SetWithoutEvent(_gameSettings.IsMicrophoneEnabled && Platforms.Microphone.IsGranted);
        foreach (var choice in choices)
            choice.Mark();
        if (resolution_slider is { } resolution)
            resolution.SetValue(_gameSettings.ResolutionPercent is var share && share >= resolution.MinValue && share <= resolution.MaxValue ? share : resolution.MinValue);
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

    private void Choose(Choice choice, int value)
    {
        // A toggle tells its state again when the language changes.
        if (isFirstInit || choice.Read() == value)
            return;
        UISoundType.DefaultButtonClick.Play();
        choice.Store(value);
    }

    private void Change(Action store)
    {
        if (isFirstInit)
            return;
        UISoundType.DefaultButtonClick.Play();
        store();
    }

    private void ChangeShaders(int value)
    {
        _gameSettings.ShaderDetail = (QualityType)value;
        Dispatch(NotificationType.ClearWeaponInOrbit);
        Tell(NotificationType.OnShaderQualityChanged, value);
        StartRoutine(_gameSettings.ApplyShaderDetail(this));
    }

    /// <summary>Runs on the app: a match that is found meanwhile closes this screen, and would begin with all input blocked.</summary>
    private IEnumerator ChangeTextures(QualityType value)
    {
        const string Operation = "_gameSettings.ApplyTextureDetail";
        _gameSettings.TextureDetail = value;
        Tell(NotificationType.OnTextureQualityChanged, (int)value);
        StartBlockingOperation(Operation);
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.WaitLoaderDialog, data: new object[] { "ids_loading" }));
        yield return Wait.Seconds(SecondsBeforeTextures);
        yield return App.Instance.StartRoutine(_gameSettings.ApplyTextureDetail(App.Instance));
        Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.WaitLoaderDialog, false));
        EndBlockingOperation(Operation);
    }

    private void KeepLibraries(bool isOn)
    {
        if (!isOn)
        {
            GlobalItemContainer.Flush();
            GlobalSkinContainer.Flush();
        }
        _gameSettings.IsUseBufferedLibraries = isOn;
    }

    private void OnResolutionChanged(float share) => Change(() => Tell(NotificationType.OnGameResolutionChanged, _gameSettings.ResolutionPercent = share));

    private void Tell(NotificationType type, object value) => Dispatch(type, new NotificationParams(value));

    /// <summary>An option whose values all lie open.</summary>
    private sealed record Choice(SceneObject? Group, Func<int> Read, Action<int> Store, [CallerArgumentExpression(nameof(Group))] string Name = "")
    {
        public IEnumerable<UIToggle> Toggles { get; } = Group?.GetAllInChildren<UIToggle>(evenInactive: true).ToArray()
            ?? throw new InvalidOperationException($"The template of {nameof(SettingsScreen)} names no {Name}.");

        public void Mark()
        {
            var value = Read();
            foreach (var toggle in Toggles)
                toggle.Get<Toggle>()?.SetWithoutEvent(toggle.Index == value);
        }
    }
}
