using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Economy;

/// <summary>The leagues that the player has reached, the highest first.</summary>
public sealed class LeagueHistoryUI : Component
{
    public LeagueInfoUI? card;
    public Transform? content;

    private Routine? filling;

    /// <param name="leagues">The lowest first; null for none.</param>
    public void ReloadLeague(LeaguesSettings.LeagueInfo[]? leagues)
    {
        ClearContent();
        filling?.Stop();
        filling = StartRoutine(Fill(leagues ?? []));
    }

    public void ClearContent() => content?.DestroyChildren();

    private IEnumerator Fill(LeaguesSettings.LeagueInfo[] leagues)
    {
        // Everybody begins in the first one.
        foreach (var league in leagues.Reverse().Where(league => league.LigueScore != 0))
        {
            card!.Owner.Copy(content).Get<LeagueInfoUI>()!.SetLeague(league, false);
            yield return Wait.FixedStep;
        }
    }
}
