using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>The player between two team mates, with the title that each has earned in this match.</summary>
public sealed class BattleVictoryPage : DIBehaviour
{
    public Color positiveResult = Color.White;
    public Color negativeResult = new(1, 0, 0);

    /// <summary>Left, middle, right.</summary>
    public List<PlayerVictoryInfo> players = [];

    private PlayerGameInfo? best;
    private PlayerGameInfo?[] team = [];

    /// <returns>False when the match has no record of the player, and so nothing to show.</returns>
    public bool Draw(TeamDeathMatchModeResult result, bool isWinner)
    {
        if (result.PlayersInfos.FirstOrDefault(static info => info.id == Network.Client.LocalPlayer.ActorNumber) is not { } own)
            return false;
        var mates = result.PlayersInfos.Where(info => info.team == own.team && info != own).ToList();
        team = [mates.ElementAtOrDefault(0), own, mates.ElementAtOrDefault(1)];
        best = isWinner ? team.OfType<PlayerGameInfo>().Where(static info => info.killCount > 0).MaxBy(info => (info.killCount, info == own, info.Score)) : null;
        for (var i = 0; i < players.Count; i++)
        {
            players[i].Owner.SetActive(team[i] is not null);
            if (team[i] is { } info)
                Fill(players[i], info);
        }
        UISoundType.BattleResultTitleShow.Play();
        return true;
    }

    /// <summary>One after the other, the player first.</summary>
    /// <param name="lead">Of their team: above 0 after a victory, below after a defeat.</param>
    public IEnumerator ShowCharacters(int lead)
    {
        foreach (var slot in (int[])[1, 0, 2])
        {
            yield return Wait.Seconds(0.3f);
            if (team[slot] is null)
                continue;
            UISoundType.BattleVictory_Title.Play();
            players[slot].Present(lead);
        }
        if (best is null)
            yield break;
        yield return Wait.Seconds(0.8f);
        UISoundType.BattleVictory_MVP.Play();
        players[Array.IndexOf(team, best)].MVP?.SetActive(true);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.OnPlayerGameInfoUpdate, (_, sent) =>
        {
            if (sent is not PlayerGameInfoUpdateNotificationParams { playerGameInfo: { } info } || Array.IndexOf(team, info) is not (>= 0 and var place))
                return;
            // Somebody may come back for the result. Whoever goes now has fought to the end.
            if (info.HasLeft)
                players[place].WriteTitle(info);
            else
                Describe(players[place], info);
        });
    }

    private void Fill(PlayerVictoryInfo card, PlayerGameInfo info)
    {
        Describe(card, info);
        if (info == team[1])
            card.DressAsOwn();
        else
            card.Dress(info);
    }

    private void Describe(PlayerVictoryInfo card, PlayerGameInfo info)
    {
        // Show what is really added: a defeat takes nothing, no score falls below 0, and a player who has left gets nothing.
        var league = info.HasLeft ? 0 : Math.Max(info.addLeagueOnWin, -info.leagueScores);
        card.Init(info, league, league < 0 ? negativeResult : positiveResult);
    }
}
