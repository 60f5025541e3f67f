using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Boot;

public sealed class DisplaySubsystem : Subsystem
{
    protected override void OnCreate() => Services =
    [
        Owner.Add<LevelLoaderService>(),
        Owner.Add<DialogsService>(),
        Owner.Add<LocaleService>(),
    ];
}
