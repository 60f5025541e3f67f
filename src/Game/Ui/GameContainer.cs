using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Ui;

/// <summary>
/// Carries the camera of the interface through all scenes, changes between window and full screen, and brings the player's records to disk
/// whenever the program may be stopped.
/// </summary>
public sealed class GameContainer : DIBehaviour
{
    public Camera? uiCamera;
    public RawImage? renderImage;

    protected override void OnFrame()
    {
        if (Input.IsPressed(Key.F11))
            GameSettings.Instance.IsFullscreen = !GameSettings.Instance.IsFullscreen;
    }

    protected override void OnAppFocus(bool hasFocus) => SaveAll();

    protected override void OnAppPause(bool isPaused) => SaveAll();

    protected override void OnAppQuit() => UserDBManager.Flush();

    protected override void OnDestroy()
    {
        base.OnDestroy();
        UserDBManager.Flush();
        UserDBManager.Shutdown();
    }

    /// <summary>In a match, what comes next is made ready at once: the player looks away at this moment.</summary>
    private static void SaveAll()
    {
        UserDBManager.Flush();
        WriteableDBRecord.PrepareToWait();
    }
}
