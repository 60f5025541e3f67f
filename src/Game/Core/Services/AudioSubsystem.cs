using Sixfold.Game.Ui;

namespace Sixfold.Game.Core;

public sealed class AudioSubsystem : Subsystem
{
    protected override void OnCreate() => Services =
    [
        Owner.Add<SoundService>(),
        Owner.Add<MusicService>(),
    ];
}
