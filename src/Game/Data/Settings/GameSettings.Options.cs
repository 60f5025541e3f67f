using System.Reflection;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>The player's options. The fields hold before the player chose; content/Settings may set them.</summary>
public sealed partial class GameSettings
{
    /// <summary>Where drawing takes too long, every pixel costs: these are half as many.</summary>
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
    [Authored] private BackgroundDesign background = BackgroundDesign.Sand;

    /// <summary>The menu's background changed.</summary>
    public event Action? OnBackgroundDesignChanged;

    /// <summary>The options of this run, read from the preferences when first asked for.</summary>
    public PlayerPrefsDataCache PlayerPrefsData => playerPrefsData.Value ??= new(Store);

    /// <summary>Factor on <see cref="DefaultLookSensitivity"/>.</summary>
    public float Sensitivity { get => Get(Options.Sensitivity); set => Set(Options.Sensitivity, value); }

    public bool IsMusicEnabled { get => IsOn(Options.Music); set => Set(Options.Music, value); }

    public bool IsSoundEnabled { get => IsOn(Options.Sound); set => Set(Options.Sound, value); }

    /// <summary>The weapon fires by itself at what is under the crosshair.</summary>
    public bool IsAutoFireEnabled { get => IsOn(Options.AutoFire); set => Set(Options.AutoFire, value); }

    public bool IsAimAssistEnabled { get => IsOn(Options.AimAssist); set => Set(Options.AimAssist, value); }

    public bool IsBloodEnabled { get => IsOn(Options.Blood); set => Set(Options.Blood, value); }

    public bool IsRealtimeLightingEnabled { get => IsOn(Options.RealtimeLighting); set => Set(Options.RealtimeLighting, value); }

    public bool IsCharmPhysicsEnabled { get => IsOn(Options.CharmPhysics); set => Set(Options.CharmPhysics, value); }

    public bool IsWeaponGlowEnabled { get => IsOn(Options.WeaponGlow); set => Set(Options.WeaponGlow, value); }

    /// <summary>Characters without costumes.</summary>
    public bool IsUseSimpleCharacter { get => IsOn(Options.SimpleCharacter); set => Set(Options.SimpleCharacter, value); }

    public bool IsStaticWeaponEnabled { get => IsOn(Options.StaticWeapon); set => Set(Options.StaticWeapon, value); }

    public bool IsMicrophoneEnabled { get => IsOn(Options.Microphone); set => Set(Options.Microphone, value); }

    public bool IsSpeakersEnabled { get => IsOn(Options.Speakers); set => Set(Options.Speakers, value); }

    /// <summary>Levels first load every item and skin into memory.</summary>
    public bool IsUseBufferedLibraries { get => IsOn(Options.BufferedLibraries); set => Set(Options.BufferedLibraries, value); }

    /// <summary>The game covers the whole screen.</summary>
    public bool IsFullscreen { get => IsOn(Options.Fullscreen); set => Choose(Options.Fullscreen, value ? 1 : 0); }

    public FPSType FPS { get => (FPSType)Get(Options.FrameRate); set => Set(Options.FrameRate, (int)value); }

    public QualityType ShaderDetail { get => (QualityType)Get(Options.Shaders); set => Set(Options.Shaders, (int)value); }

    public QualityType TextureDetail { get => (QualityType)Get(Options.Textures); set => Set(Options.Textures, (int)value); }

    public QualityType ModelDetail { get => (QualityType)Get(Options.Models); set => Set(Options.Models, (int)value); }

    public EffectDetailType EffectDetail { get => (EffectDetailType)Get(Options.Effects); set => Set(Options.Effects, (int)value); }

    public ResolutionType Resolution { get => (ResolutionType)Get(Options.Resolution); set => Set(Options.Resolution, (int)value); }

    /// <summary>Size of the drawn 3D picture as a share of the window's.</summary>
    public float ResolutionPercent { get => Get(Options.ResolutionPercent); set => Set(Options.ResolutionPercent, value); }

    public BackgroundDesign BackgroundDesign
    {
        get => (BackgroundDesign)Get(Options.Background);
        set
        {
            Set(Options.Background, (int)value);
            OnBackgroundDesignChanged?.Invoke();
        }
    }

    private static QualityType BestQuality => World.Current.Module<DisplayModule>().BestQuality;

    /// <summary>The lowest of all options suit the machine.</summary>
    private static bool IsMachineSlow => BestQuality == QualityType.VeryLow;

    private static Preferences Store => World.Current.Preferences;

    /// <summary>Forgets the options from the next start on; the running game keeps them.</summary>
    public static void ClearAllPlayerPrefs()
    {
        foreach (var option in Option.All)
            if (!option.OutlivesProfile)
                Store.Delete(option.Key);
        foreach (var number in Options.OfKind<NumberOption>())
            Store.Delete(number.Key);
        Store.Delete("Quality");
    }

    /// <summary>The number of what was chosen; 1 and 0 for on and off.</summary>
    public int Get(Option option) => option.Now?.Invoke() ?? option.Read(PlayerPrefsData, this);

    public bool IsOn(Option option) => Get(option) == 1;

    public float Get(NumberOption option) => option.Read(PlayerPrefsData, this);

    /// <summary>Keeps it, and does nothing else.</summary>
    public void Set(Option option, int value) => PlayerPrefsData.Set(option.Key, value);

    public void Set(Option option, bool isOn) => Set(option, isOn ? 1 : 0);

    /// <inheritdoc cref="Set(Option, int)"/>
    public void Set(NumberOption option, float value) => PlayerPrefsData.Set(option.Key, value);

    /// <summary>Keeps what the player chose, and brings it to the running game.</summary>
    public void Choose(Option option, int value)
    {
        Set(option, value);
        option.Apply(value);
    }

    /// <summary>
    /// All that are off or on, one of a few choices, or a number: each with its key in the preferences and what holds before the player chose. A row
    /// of the settings names the key; who needs the option asks <see cref="IsOn"/> or <c>Get</c>. A new one needs neither a field nor a property:
    /// <c>new("Key", _ => true)</c>.
    /// </summary>
    public static class Options
    {
        public static readonly Option Music = new("Music", settings => settings.music) { Notification = NotificationType.SetUIMusicsEnabled };
        public static readonly Option Sound = new("Sound", settings => settings.sound) { Notification = NotificationType.SetUISoundsEnabled };
        public static readonly Option AutoFire = new("Auto fire", settings => settings.autoFire);
        public static readonly Option AimAssist = new("Aim assist", settings => settings.aimAssist);
        public static readonly Option Blood = new("Blood", settings => settings.blood);
        public static readonly Option CharmPhysics = new("Charm physics", settings => settings.charmPhysics);
        public static readonly Option WeaponGlow = new("Weapon glow", settings => settings.weaponbGlow);
        public static readonly Option StaticWeapon = new("Static weapon", settings => settings.staticWeapon);
        public static readonly Option Microphone = new("Microphone", settings => settings.microphone);
        public static readonly Option Speakers = new("Speakers", settings => settings.speakers);
        public static readonly NumberOption Sensitivity = new("Sensitivity", _ => 1);
        public static readonly NumberOption ResolutionPercent = new("ResolutionPercent", settings => BestQuality <= QualityType.Low ? SlowMachineResolution : settings.resolution_perc);
        public static readonly Option Resolution = new("Resolution", settings => (int)settings.resolution);
        public static readonly Option Background = new("Background", settings => (int)settings.background);

        public static readonly Option RealtimeLighting = new("Realtime lighting", settings => settings.realtimeLighting && BestQuality > QualityType.Low)
        {
            Notification = NotificationType.OnRealtimeLigthingChanged,
        };

        /// <summary>Clothes cost a graphics card next to nothing, however slow it is.</summary>
        public static readonly Option SimpleCharacter = new("Simple character", settings => settings.useSimpleCharacter || !World.Current.Module<DisplayModule>().HasCard)
        {
            Change = value => PhotonPool.StaticUseSimpleCharacters(value == 1),
            OutlivesProfile = true,
        };

        public static readonly Option BufferedLibraries = new("IsUseBufferedLibraries", settings => settings.is_use_buffered_libraries) { OutlivesProfile = true };

        /// <summary>A key and the program's start change it too.</summary>
        public static readonly Option Fullscreen = new("Full screen", _ => false)
        {
            Now = () => World.Current.Module<DisplayModule>().IsFullscreen ? 1 : 0,
            Change = value => World.Current.Module<DisplayModule>().IsFullscreen = value == 1,
            OutlivesProfile = true,
        };

        public static readonly Option FrameRate = new("Frame Per Second", settings => (int)settings.fps) { Change = _ => Instance.ApplyFPS() };

        public static readonly Option Shaders = new("Shader detail", settings => Math.Min((int)settings.shader, (int)BestQuality))
        {
            Change = _ => App.Instance.Dispatch(NotificationType.ClearWeaponInOrbit),
            Notification = NotificationType.OnShaderQualityChanged,
        };

        public static readonly Option Textures = new("Texture detail", settings => (int)(IsMachineSlow ? QualityType.VeryLow : settings.texture))
        {
            Notification = NotificationType.OnTextureQualityChanged,
        };

        public static readonly Option Models = new("Model detail", settings => (int)(IsMachineSlow ? QualityType.VeryLow : settings.model))
        {
            Notification = NotificationType.OnModelQualityChanged,
        };

        public static readonly Option Effects = new("Effect detail", settings => (int)(IsMachineSlow ? EffectDetailType.Low : settings.effect))
        {
            Notification = NotificationType.OnEffectQualityChanged,
        };

        internal static IEnumerable<T> OfKind<T>() => typeof(Options).GetFields(BindingFlags.Static | BindingFlags.Public).Select(static member => member.GetValue(null)).OfType<T>();
    }
}
