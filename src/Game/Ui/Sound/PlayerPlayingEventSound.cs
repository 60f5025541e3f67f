using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Ui;

public struct PlayerPlayingEventSound
{
    public string EventName;
    public PlayerPlayingEvent PlayerPlayingEventType;
    public AudioClip? AudioClip;
}
