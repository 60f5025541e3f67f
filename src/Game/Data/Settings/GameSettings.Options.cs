using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>
/// The player's options. Each is a property under its key in the preferences; its own field here is what holds before the player chose.
/// </summary>
public sealed partial class GameSettings
{
    /// <summary>Where no graphics card draws, every pixel costs: these are half as many.</summary>
    private const float SlowMachineResolution = 0.75f;

    private static readonly PerWorld<PlayerPrefsDataCache?> playerPrefsData = new();

    [Authored] private bool music = true;
    [Authored] private bool sound = true;
    [Authored] private bool autoFire = true;
    [Authored] private bool aimAssist = true;
    [Authored] private bool blood = true;
    [Authored] private bool realtimeLighting = true;
    [Authored] private bool charmPhysics = true;
    [Authored] private bool weaponbGlow = true;
    [Authored] private bool useSimpleCharacter = true;
    [Authored] private bool staticWeapon = false;
    [Authored] private bool microphone = false;
    [Authored] private bool speakers = false;
    [Authored] private bool is_use_buffered_libraries = false;
    [Authored] private FPSType fps = FPSType._60;
    [Authored] private QualityType shader = QualityType.High;
    [Authored] private QualityType texture = QualityType.High;
    [Authored] private QualityType model = QualityType.High;
    [Authored] private EffectDetailType effect = EffectDetailType.High;
    [Authored] private ResolutionType resolution = ResolutionType.Full;
    [Authored] private float resolution_perc = 1;
    [Authored] private Languages language = Languages.System;
    [Authored] private BackgroundDesign background = BackgroundDesign.Sand;

    /// <summary>The menu's background changed.</summary>
    public event Action? OnBackgroundDesignChanged;

    /// <summary>The options of this run, read from the preferences when first asked for.</summary>
    public PlayerPrefsDataCache PlayerPrefsData => playerPrefsData.Value ??= new(Store);

    /// <summary>Factor on <see cref="DefaultLookSensitivity"/>.</summary>
    public float Sensitivity
    {
        get => PlayerPrefsData.GetFloat("Sensitivity", 1);
        set => PlayerPrefsData.Set("Sensitivity", value);
    }

    public bool IsMusicEnabled
    {
        get => PlayerPrefsData.GetFlag("Music", music);
        set => PlayerPrefsData.Set("Music", value);
    }

    public bool IsSoundEnabled
    {
        get => PlayerPrefsData.GetFlag("Sound", sound);
        set => PlayerPrefsData.Set("Sound", value);
    }

    /// <summary>The weapon fires by itself at what is under the crosshair.</summary>
    public bool IsAutoFireEnabled
    {
        get => PlayerPrefsData.GetFlag("Auto fire", autoFire);
        set => PlayerPrefsData.Set("Auto fire", value);
    }

    public bool IsAimAssistEnabled
    {
        get => PlayerPrefsData.GetFlag("Aim assist", aimAssist);
        set => PlayerPrefsData.Set("Aim assist", value);
    }

    public bool IsBloodEnabled
    {
        get => PlayerPrefsData.GetFlag("Blood", blood);
        set => PlayerPrefsData.Set("Blood", value);
    }

    public bool IsRealtimeLightingEnabled
    {
        get => PlayerPrefsData.GetFlag("Realtime lighting", realtimeLighting && !IsMachineSlow);
        set => PlayerPrefsData.Set("Realtime lighting", value);
    }

    public bool IsCharmPhysicsEnabled
    {
        get => PlayerPrefsData.GetFlag("Charm physics", charmPhysics);
        set => PlayerPrefsData.Set("Charm physics", value);
    }

    public bool IsWeaponGlowEnabled
    {
        get => PlayerPrefsData.GetFlag("Weapon glow", weaponbGlow);
        set => PlayerPrefsData.Set("Weapon glow", value);
    }

    /// <summary>Characters without costumes.</summary>
    public bool IsUseSimpleCharacter
    {
        get => PlayerPrefsData.GetFlag("Simple character", useSimpleCharacter || IsMachineSlow);
        set => PlayerPrefsData.Set("Simple character", value);
    }

    public bool IsStaticWeaponEnabled
    {
        get => PlayerPrefsData.GetFlag("Static weapon", staticWeapon);
        set => PlayerPrefsData.Set("Static weapon", value);
    }

    public bool IsMicrophoneEnabled
    {
        get => PlayerPrefsData.GetFlag("Microphone", microphone);
        set => PlayerPrefsData.Set("Microphone", value);
    }

    public bool IsSpeakersEnabled
    {
        get => PlayerPrefsData.GetFlag("Speakers", speakers);
        set => PlayerPrefsData.Set("Speakers", value);
    }

    /// <summary>Levels first load every item and skin into memory.</summary>
    public bool IsUseBufferedLibraries
    {
        get => PlayerPrefsData.GetFlag("IsUseBufferedLibraries", is_use_buffered_libraries);
        set => PlayerPrefsData.Set("IsUseBufferedLibraries", value);
    }

    /// <summary>The game covers the whole screen.</summary>
    public bool IsFullscreen
    {
        get => World.Current.Module<DisplayModule>().IsFullscreen;
        set => PlayerPrefsData.Set("Full screen", World.Current.Module<DisplayModule>().IsFullscreen = value);
    }

    public FPSType FPS
    {
        get => (FPSType)PlayerPrefsData.GetInt("Frame Per Second", (int)fps);
        set => PlayerPrefsData.Set("Frame Per Second", (int)value);
    }

    public QualityType ShaderDetail
    {
        get => (QualityType)PlayerPrefsData.GetInt("Shader detail", (int)(IsMachineSlow ? QualityType.VeryLow : shader));
        set => PlayerPrefsData.Set("Shader detail", (int)value);
    }

    public QualityType TextureDetail
    {
        get => (QualityType)PlayerPrefsData.GetInt("Texture detail", (int)(IsMachineSlow ? QualityType.VeryLow : texture));
        set => PlayerPrefsData.Set("Texture detail", (int)value);
    }

    public QualityType ModelDetail
    {
        get => (QualityType)PlayerPrefsData.GetInt("Model detail", (int)(IsMachineSlow ? QualityType.VeryLow : model));
        set => PlayerPrefsData.Set("Model detail", (int)value);
    }

    public EffectDetailType EffectDetail
    {
        get => (EffectDetailType)PlayerPrefsData.GetInt("Effect detail", (int)(IsMachineSlow ? EffectDetailType.Low : effect));
        set => PlayerPrefsData.Set("Effect detail", (int)value);
    }

    public ResolutionType Resolution
    {
        get => (ResolutionType)PlayerPrefsData.GetInt("Resolution", (int)resolution);
        set => PlayerPrefsData.Set("Resolution", (int)value);
    }

    /// <summary>Size of the drawn 3D picture as a share of the window's.</summary>
    public float ResolutionPercent
    {
        get => PlayerPrefsData.GetFloat("ResolutionPercent", IsMachineSlow ? SlowMachineResolution : resolution_perc);
        set => PlayerPrefsData.Set("ResolutionPercent", value);
    }

    /// <summary>A name of <see cref="Languages"/>, or the system's language by its English name.</summary>
    public string Language
    {
        get => PlayerPrefsData.GetString("Language", language == Languages.System ? SystemLanguage : language.ToString());
        set => PlayerPrefsData.Set("Language", value);
    }

    public BackgroundDesign BackgroundDesign
    {
        get => (BackgroundDesign)PlayerPrefsData.GetInt("Background", (int)background);
        set
        {
            PlayerPrefsData.Set("Background", (int)value);
            OnBackgroundDesignChanged?.Invoke();
        }
    }

    private static bool IsMachineSlow => World.Current.Module<DisplayModule>().IsMachineSlow;

    private static Preferences Store => World.Current.Preferences;

    // Texts are formatted the same everywhere, so the culture says nothing: the system's own variables do.
    private static string SystemLanguage
    {
        get
        {
            string[] variables = ["LC_ALL", "LC_MESSAGES", "LANG"];
            var locale = variables.Select(Environment.GetEnvironmentVariable).FirstOrDefault(value => !string.IsNullOrEmpty(value)) ?? "";
            var place = locale.Split('.', '@')[0];
            return place.Split('_')[0] switch
            {
                "ru" => "Russian",
                "de" => "German",
                "es" => place is "es" or "es_ES" ? "Spanish" : "Spanish(LATAM)",
                "fr" => "French",
                "pt" => place == "pt_BR" ? "Portuguese(BR)" : "Portuguese",
                "tr" => "Turkish",
                "th" => "Thai",
                "ko" => "Korean",
                "ja" => "Japanese",
                _ => "English",
            };
        }
    }

    /// <summary>Forgets the options from the next start on; the running game keeps them.</summary>
    public static void ClearAllPlayerPrefs()
    {
        foreach (var key in (string[])
            [
                "ResolutionPercent", "Resolution", "Quality", "Frame Per Second", "Music", "Sound", "Auto fire", "Aim assist",
                "Blood", "Realtime lighting", "Charm physics", "Weapon glow", "Static weapon", "Sensitivity", "Background",
                "Shader detail", "Texture detail", "Model detail", "Effect detail", "Microphone", "Speakers",
            ])
            Store.Delete(key);
    }
}
