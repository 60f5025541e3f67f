namespace Sixfold.Game.Data;

public sealed partial class GameSettings
{
    /// <summary>The player's options as the running game knows them.</summary>
    public sealed class PlayerPrefsDataCache
    {
        public float Sensitivity;
        public bool IsMusicEnabled;
        public bool IsSoundEnabled;
        public bool IsAutoFireEnabled;
        public bool IsAimAssistEnabled;
        public bool IsBloodEnabled;
        public bool IsRealtimeLightingEnabled;
        public bool IsCharmPhysicsEnabled;
        public bool IsWeaponGlowEnabled;
        public bool IsUseSimpleCharacter;
        public bool IsUseBufferedLibraries;
        public bool IsStaticWeaponEnabled;
        public bool IsMicrophoneEnabled;
        public bool IsSpeakersEnabled;
        public bool IsFullscreen;
        public FPSType FPS;
        public QualityType Quality;
        public QualityType Shader;
        public QualityType Texture;
        public QualityType Model;
        public EffectDetailType Effect;
        public float ResolutionPercent;
        public ResolutionType Resolution;
        public string Language = "";
        public BackgroundDesign BackgroundDesign;
    }
}
