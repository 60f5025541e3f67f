using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Boot;

public sealed class AudioSubsystem : Subsystem
{
    protected override void OnCreate() => Services =
    [
        Owner.Add<SoundService>(),
        Owner.Add<MusicService>(),
    ];
}
