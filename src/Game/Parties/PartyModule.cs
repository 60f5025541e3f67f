using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;

namespace Sixfold.Game.Parties;

/// <summary>
/// Keeps a minimised game awake while the player is in a party: friends can talk to the player, join, and start the match together.
/// </summary>
/// <remarks>An offline fight is paused all the same, or the player's character would die in it unattended.</remarks>
internal sealed class PartyModule : WorldModule
{
    protected override bool KeepsAwake => App.HasInstance && App.Instance.Get<IPartyService>() is { Current: not null }
        && (!Network.Client.OfflineMode || RangeVisit.IsOpen);
}
