using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Match;

/// <summary>Whoever minimises the game in a party stays with it: friends talk to him, join him, and take him along into their match.</summary>
internal sealed class PartyModule : WorldModule
{
    protected override bool KeepsAwake => App.HasInstance && App.Instance.Get<IPlayerDataService>() is { CurrentTeamLobby: not null };
}
