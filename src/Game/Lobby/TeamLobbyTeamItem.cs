using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Parties;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>One of a party's two teams.</summary>
public sealed class TeamLobbyTeamItem : DIBehaviour
{
    public Image? teamIcon;
    public Label? teamField;
    public TeamLobbyPlayerItem playerItemPrefab = null!;
    public SceneObject playerItemsContainer = null!;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IPartyService parties = null!;

    private readonly List<TeamLobbyPlayerItem> playersItemsList = [];
    private int teamIndex;
    private Action<RectTransform, TeamLobby.TeamLobbyMember>? showPopup;

    /// <param name="teamIndex">0 or 1.</param>
    /// <param name="icon">The team's sign.</param>
    /// <param name="showPopup">Opens what can be done about a member.</param>
    public void InitTeamItem(int teamIndex, Sprite? icon, Action<RectTransform, TeamLobby.TeamLobbyMember> showPopup)
    {
        if (!Started)
            App.Inject(this);
        (this.teamIndex, this.showPopup) = (teamIndex, showPopup);
        teamField.Write(localeService.GetString(string.Create(CultureInfo.InvariantCulture, $"ids_team{teamIndex + 1}")));
        teamIcon?.Sprite = icon;
        UpdatePlayers();
    }

    public void UpdatePlayers()
    {
        if (parties.Current is not { } lobby)
            return;
        while (playersItemsList.Count < lobby.TeamSize)
            playersItemsList.Add(playerItemPrefab.Copy(playerItemsContainer.Transform));
        var members = lobby.GetTeamMembers(teamIndex);
        for (var i = 0; i < playersItemsList.Count; i++)
        {
            var member = i < members.Count ? members[i] : null;
            playersItemsList[i].UpdateItem(member, member?.UserId == lobby.LobbyOwner, showPopup);
        }
    }
}
