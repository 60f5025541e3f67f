using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>
/// The player's options. Each is read from the preferences once and written through when it changes; its own field
/// here is what holds before the player chose.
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
    [Authored] private QualityType quality = QualityType.High;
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
    public PlayerPrefsDataCache PlayerPrefsData => playerPrefsData.Value ??= ReadOptions(World.Current.Module<DisplayModule>().IsMachineSlow);

    /// <summary>Factor on <see cref="DefaultLookSensitivity"/>.</summary>
    public float Sensitivity
    {
        get => PlayerPrefsData.Sensitivity;
        set => Store.SetFloat("Sensitivity", PlayerPrefsData.Sensitivity = value);
    }

    public bool IsMusicEnabled
    {
        get => PlayerPrefsData.IsMusicEnabled;
        set => StoreFlag("Music", PlayerPrefsData.IsMusicEnabled = value);
    }

    public bool IsSoundEnabled
    {
        get => PlayerPrefsData.IsSoundEnabled;
        set => StoreFlag("Sound", PlayerPrefsData.IsSoundEnabled = value);
    }

    /// <summary>The weapon fires by itself at what is under the crosshair.</summary>
    public bool IsAutoFireEnabled
    {
        get => PlayerPrefsData.IsAutoFireEnabled;
        set => StoreFlag("Auto fire", PlayerPrefsData.IsAutoFireEnabled = value);
    }

    public bool IsAimAssistEnabled
    {
        get => PlayerPrefsData.IsAimAssistEnabled;
        set => StoreFlag("Aim assist", PlayerPrefsData.IsAimAssistEnabled = value);
    }

    public bool IsBloodEnabled
    {
        get => PlayerPrefsData.IsBloodEnabled;
        set => StoreFlag("Blood", PlayerPrefsData.IsBloodEnabled = value);
    }

    public bool IsRealtimeLightingEnabled
    {
        get => PlayerPrefsData.IsRealtimeLightingEnabled;
        set => StoreFlag("Realtime lighting", PlayerPrefsData.IsRealtimeLightingEnabled = value);
    }

    public bool IsCharmPhysicsEnabled
    {
        get => PlayerPrefsData.IsCharmPhysicsEnabled;
        set => StoreFlag("Charm physics", PlayerPrefsData.IsCharmPhysicsEnabled = value);
    }

    public bool IsWeaponGlowEnabled
    {
        get => PlayerPrefsData.IsWeaponGlowEnabled;
        set => StoreFlag("Weapon glow", PlayerPrefsData.IsWeaponGlowEnabled = value);
    }

    /// <summary>Characters without costumes.</summary>
    public bool IsUseSimpleCharacter
    {
        get => PlayerPrefsData.IsUseSimpleCharacter;
        set => StoreFlag("Simple character", PlayerPrefsData.IsUseSimpleCharacter = value);
    }

    public bool IsStaticWeaponEnabled
    {
        get => PlayerPrefsData.IsStaticWeaponEnabled;
        set => StoreFlag("Static weapon", PlayerPrefsData.IsStaticWeaponEnabled = value);
    }

    public bool IsMicrophoneEnabled
    {
        get => PlayerPrefsData.IsMicrophoneEnabled;
        set => StoreFlag("Microphone", PlayerPrefsData.IsMicrophoneEnabled = value);
    }

    public bool IsSpeakersEnabled
    {
        get => PlayerPrefsData.IsSpeakersEnabled;
        set => StoreFlag("Speakers", PlayerPrefsData.IsSpeakersEnabled = value);
    }

    /// <summary>Levels first load every item and skin into memory.</summary>
    public bool IsUseBufferedLibraries
    {
        get => PlayerPrefsData.IsUseBufferedLibraries;
        set => StoreFlag("IsUseBufferedLibraries", PlayerPrefsData.IsUseBufferedLibraries = value);
    }

    /// <summary>The game covers the whole screen.</summary>
    public bool IsFullscreen
    {
        get => World.Current.Module<DisplayModule>().IsFullscreen;
        set => StoreFlag("Full screen", PlayerPrefsData.IsFullscreen = World.Current.Module<DisplayModule>().IsFullscreen = value);
    }

    public FPSType FPS
    {
        get => PlayerPrefsData.FPS;
        set => Store.SetInt("Frame Per Second", (int)(PlayerPrefsData.FPS = value));
    }

    public QualityType ShaderDetail
    {
        get => PlayerPrefsData.Shader;
        set => Store.SetInt("Shader detail", (int)(PlayerPrefsData.Shader = value));
    }

    public QualityType TextureDetail
    {
        get => PlayerPrefsData.Texture;
        set => Store.SetInt("Texture detail", (int)(PlayerPrefsData.Texture = value));
    }

    public QualityType ModelDetail
    {
        get => PlayerPrefsData.Model;
        set => Store.SetInt("Model detail", (int)(PlayerPrefsData.Model = value));
    }

    public EffectDetailType EffectDetail
    {
        get => PlayerPrefsData.Effect;
        set => Store.SetInt("Effect detail", (int)(PlayerPrefsData.Effect = value));
    }

    public ResolutionType Resolution
    {
        get => PlayerPrefsData.Resolution;
        set => Store.SetInt("Resolution", (int)(PlayerPrefsData.Resolution = value));
    }

    /// <summary>Size of the drawn 3D picture as a share of the window's.</summary>
    public float ResolutionPercent
    {
        get => PlayerPrefsData.ResolutionPercent;
        set => Store.SetFloat("ResolutionPercent", PlayerPrefsData.ResolutionPercent = value);
    }

    /// <summary>A name of <see cref="Languages"/>, or the system's language by its English name.</summary>
    public string Language
    {
        get => PlayerPrefsData.Language;
        set => Store.SetString("Language", PlayerPrefsData.Language = value);
    }

    public BackgroundDesign BackgroundDesign
    {
        get => PlayerPrefsData.BackgroundDesign;
        set
        {
            Store.SetInt("Background", (int)(PlayerPrefsData.BackgroundDesign = value));
            OnBackgroundDesignChanged?.Invoke();
        }
    }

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

    private PlayerPrefsDataCache ReadOptions(bool isMachineSlow) => new()
    {
        Sensitivity = Store.GetFloat("Sensitivity", 1),
        IsMusicEnabled = ReadFlag("Music", music),
        IsSoundEnabled = ReadFlag("Sound", sound),
        IsAutoFireEnabled = ReadFlag("Auto fire", autoFire),
        IsAimAssistEnabled = ReadFlag("Aim assist", aimAssist),
        IsBloodEnabled = ReadFlag("Blood", blood),
        IsRealtimeLightingEnabled = ReadFlag("Realtime lighting", realtimeLighting && !isMachineSlow),
        IsCharmPhysicsEnabled = ReadFlag("Charm physics", charmPhysics),
        IsWeaponGlowEnabled = ReadFlag("Weapon glow", weaponbGlow),
        IsUseSimpleCharacter = ReadFlag("Simple character", useSimpleCharacter || isMachineSlow),
        IsStaticWeaponEnabled = ReadFlag("Static weapon", staticWeapon),
        IsMicrophoneEnabled = ReadFlag("Microphone", microphone),
        IsSpeakersEnabled = ReadFlag("Speakers", speakers),
        IsUseBufferedLibraries = ReadFlag("IsUseBufferedLibraries", is_use_buffered_libraries),
        IsFullscreen = ReadFlag("Full screen", false),
        Quality = (QualityType)Store.GetInt("Quality", (int)quality),
        FPS = (FPSType)Store.GetInt("Frame Per Second", (int)fps),
        Shader = (QualityType)Store.GetInt("Shader detail", (int)(isMachineSlow ? QualityType.VeryLow : shader)),
        Texture = (QualityType)Store.GetInt("Texture detail", (int)(isMachineSlow ? QualityType.VeryLow : texture)),
        Model = (QualityType)Store.GetInt("Model detail", (int)(isMachineSlow ? QualityType.VeryLow : model)),
        Effect = (EffectDetailType)Store.GetInt("Effect detail", (int)(isMachineSlow ? EffectDetailType.Low : effect)),
        Resolution = (ResolutionType)Store.GetInt("Resolution", (int)resolution),
        ResolutionPercent = Store.GetFloat("ResolutionPercent", isMachineSlow ? SlowMachineResolution : resolution_perc),
        Language = Store.GetString("Language", language == Languages.System ? SystemLanguage : language.ToString()),
        BackgroundDesign = (BackgroundDesign)Store.GetInt("Background", (int)background),
    };

    // Only 1 is on, whatever else was stored.
    private static bool ReadFlag(string key, bool fallback) => Store.GetInt(key, fallback ? 1 : 0) == 1;

    private static void StoreFlag(string key, bool value) => Store.SetInt(key, value ? 1 : 0);
}
