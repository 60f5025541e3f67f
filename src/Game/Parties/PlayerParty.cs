using Sixfold.Game.Core;
using Sixfold.Game.Players;

namespace Sixfold.Game.Parties;

/// <summary>The party as part of the player's data. Only for whoever builds on the game, which itself asks <see cref="IPartyService"/>.</summary>
public static class PlayerParty
{
    private static IPartyService Parties => App.Instance.Get<IPartyService>()!;

    extension(IPlayerDataService player)
    {
        /// <inheritdoc cref="IPartyService.Current"/>
        public TeamLobby? CurrentTeamLobby => Parties.Current;

        /// <inheritdoc cref="IPartyService.Leave"/>
        public void DeleteTeamLobby(TeamLobby? deletedLobby, bool fromGameEnd) => Parties.Leave(deletedLobby, fromGameEnd);
    }
}
