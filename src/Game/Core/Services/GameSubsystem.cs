using Sixfold.Game.Data;
using Sixfold.Game.Match;

namespace Sixfold.Game.Core;

public sealed class GameSubsystem : Subsystem
{
    protected override void OnCreate() => Services =
    [
        Owner.Add<GameOptionsService>(),
        Owner.Add<GameService>(),
        Owner.Add<MatchLauncherService>(),
    ];
}
