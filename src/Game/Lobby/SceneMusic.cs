using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>Starts a scene's tune when it appears. A scene opened without the game stays silent.</summary>
public sealed class SceneMusic : Component
{
    public UIMusicType music;

    /// <summary>Seconds in which the tune before it gives way.</summary>
    public float transition = 1;

    protected override void OnFirstFrame()
    {
        if (App.HasInstance)
            App.Instance.Dispatch(NotificationType.StartUIMusic, PlayMusicNotificationParams.Create(music, transition));
    }
}
