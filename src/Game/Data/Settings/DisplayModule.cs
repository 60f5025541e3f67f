using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>
/// Brings the player's options to the picture before each frame is drawn. What belongs to the window, its owner reads here.
/// </summary>
public sealed class DisplayModule : WorldModule
{
    private const int HurriedRate = 240;

    /// <summary>What a lower quality is drawn with, while its programs are made.</summary>
    private readonly PictureOptions coming = new();

    private long hurriedFrame = -1;
    private bool? isFullscreen;
    private bool isSinking;

    /// <summary>Most frames in a second.</summary>
    public int FrameRate { get => hurriedFrame == World.Clock.FrameCount ? HurriedRate : field; set; } = 60;

    /// <summary>The window covers the screen: as the player left it, unless this run was started otherwise.</summary>
    public bool IsFullscreen
    {
        get => isFullscreen ?? GameSettings.Instance.PlayerPrefsData.GetFlag(GameSettings.Options.Fullscreen.Key, false);
        set => isFullscreen = value;
    }

    /// <summary>0 for the plainest: no smooth edges and no shine, whatever the single options say.</summary>
    public int QualityLevel { get; set; } = 1;

    /// <summary>How often each texture is halved in size, 0 to 3.</summary>
    public int TextureHalvings { get; set; }

    /// <summary>Size of the drawn 3D picture as a share of the window's, whose own size stays.</summary>
    public float ResolutionScale { get; set; } = 1;

    /// <summary>What the player hasn't chosen follows it. Without a graphics card it is the lowest: pretty enough, and fast.</summary>
    public QualityType BestQuality => Card?.Best ?? (HasCard ? QualityType.High : QualityType.VeryLow);

    /// <summary>No software stands in for a graphics card.</summary>
    public bool HasCard => World.Options.IsHeadless || RenderModule.HasGraphicsCard;

    /// <summary>Tests and tools have none, so that no picture of theirs depends on the machine's speed.</summary>
    internal CardQuality? Card { get; set; }

    /// <summary>Lets the next frame follow this one at once, whatever the player's limit: for work that takes many frames and shows little.</summary>
    public void Hurry() => hurriedFrame = World.Clock.FrameCount;

    /// <summary>From now on the best quality is what the graphics card draws in time.</summary>
    public void HeedCard() => Card = RenderModule.HasGraphicsCard ? new CardQuality(World.Preferences, RenderModule.GraphicsCard) : null;

    protected override void OnDraw()
    {
        var picture = World.Module<RenderModule>();
        var size = World.Module<CameraModule>().PixelSize;
        isSinking = isSinking
            || (World.HasFocus && Card?.Sinks(World.Clock.UnscaledDelta, picture.CardSeconds, 1f / (int)GameSettings.Instance.FPS, (int)(size.X * size.Y)) == true);
        if (isSinking)
        {
            Fill(coming);
            if (!picture.GetReady(coming))
                return;
            isSinking = false;
            TextureHalvings = QualityType.High - GameSettings.Instance.TextureDetail;
            App.Instance.Dispatch(NotificationType.OnGameResolutionChanged, new NotificationParams(GameSettings.Instance.ResolutionPercent));
        }
        Fill(picture.Options);
    }

    private void Fill(PictureOptions options)
    {
        var settings = GameSettings.Instance;
        var shaders = DetailOf(settings.ShaderDetail);
        options.ShaderDetail = QualityLevel > 0 || shaders < Detail.Low ? shaders : Detail.Low;
        options.TextureDetail = Detail.High - Math.Clamp(TextureHalvings, 0, 3);
        options.ModelDetail = DetailOf(settings.ModelDetail);
        options.EffectDetail = settings.EffectDetail == EffectDetailType.High ? Detail.High : Detail.Lowest;
        options.HasLiveLight = settings.IsRealtimeLightingEnabled;
        options.RenderScale = ResolutionScale;
    }

    private static Detail DetailOf(QualityType quality) => (Detail)Math.Clamp((int)quality, (int)Detail.Lowest, (int)Detail.High);
}
