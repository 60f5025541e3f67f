using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Players;

namespace Sixfold.Game.Parties;

/// <summary>Whoever minimises the game in a party stays with it: friends talk to him, join him, and take him along into their match.</summary>
/// <remarks>A fight without the server rests all the same: he would only die in it.</remarks>
internal sealed class PartyModule : WorldModule
{
    protected override bool KeepsAwake => App.HasInstance && App.Instance.Get<IPlayerDataService>() is { CurrentTeamLobby: not null }
        && (!Network.Client.OfflineMode || RangeVisit.IsOpen);
}
