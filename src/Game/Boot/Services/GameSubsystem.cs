using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;

namespace Sixfold.Game.Boot;

public sealed class GameSubsystem : Subsystem
{
    protected override void OnCreate() => Services =
    [
        Owner.Add<GameOptionsService>(),
        Owner.Add<GameService>(),
        Owner.Add<MatchLauncherService>(),
    ];
}
