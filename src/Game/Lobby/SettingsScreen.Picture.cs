using Sixfold.Engine;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>Lets the player see what the options of the picture do, and what they cost.</summary>
public sealed partial class SettingsScreen
{
    private const float SecondsOfCount = 0.5f;

    /// <summary>Left edge of the panel, in reference pixels: beside the menu, and where the lobby shows between them.</summary>
    private const float PanelLeft = 336, PanelLeftOfLobby = 896;

    /// <summary>What a row of the picture's options needs, with the scroll bar and the margins beside it.</summary>
    private const float LeastPanelWidth = 1080;

    /// <summary>Between the panel's edge and its tabs.</summary>
    private const float TabMargin = 24;

    /// <summary>Covers the lobby while its look doesn't matter.</summary>
    public SceneObject? background;

    public RectTransform? panel;

    public RectTransform? tabs;

    /// <summary>Pictures a second, as they are now.</summary>
    public Label? frameRate;

    private bool isPictureShown, wasFullscreen;

    /// <summary>Width of the window that the panel has its place for.</summary>
    private float placedFor;

    private long countedFrom;
    private double countedSince;

    /// <param name="isShown">The page of the picture's options is open.</param>
    public void OnVideoPage(bool isShown)
    {
        background?.SetActive(!isShown);
        isPictureShown = isShown;
        PlacePanel();
    }

    protected override void OnFrame()
    {
        if (placedFor != ((RectTransform)Transform).Size.X)
            PlacePanel();
        if (wasFullscreen != _gameSettings.IsFullscreen)
        {
            // The key for it may have been struck.
            wasFullscreen = !wasFullscreen;
            MarkRows();
        }
        var clock = World.Clock;
        if (clock.RealNow < countedSince + SecondsOfCount)
            return;
        if (countedFrom > 0)
            frameRate.Write(_localeService.Format("ids_frame_rate_now", Math.Round((clock.FrameCount - countedFrom) / (clock.RealNow - countedSince))));
        (countedFrom, countedSince) = (clock.FrameCount, clock.RealNow);
    }

    private void PlacePanel()
    {
        placedFor = ((RectTransform)Transform).Size.X;
        if (panel is null)
            return;
        var widest = placedFor + panel.OffsetMax.X - LeastPanelWidth;
        var besideLobby = Math.Clamp(widest, PanelLeft, PanelLeftOfLobby);
        panel.OffsetMin = panel.OffsetMin with { X = isPictureShown ? besideLobby : PanelLeft };
        // The tabs stay below the pointer that chooses one.
        tabs?.OffsetMin = tabs.OffsetMin with { X = TabMargin + besideLobby - panel.OffsetMin.X };
    }
}
