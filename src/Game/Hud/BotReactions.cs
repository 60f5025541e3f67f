using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Match;

namespace Sixfold.Game.Hud;

/// <summary>
/// Lets bots react to the result of a match. Bots that stand in for a player don't, since others would take it for the player's reaction.
/// </summary>
internal static class BotReactions
{
    /// <summary>Seconds until the player has looked at the table.</summary>
    private const float Delay = 1;

    /// <summary>One bot after the other reacts, each to another participant.</summary>
    public static IEnumerator Send(IGameService game, float minInterval, float maxInterval)
    {
        yield return Wait.Seconds(Delay);
        while (game.gameMode is not { playerGameInfos.Count: > 0 })
            yield return null;
        foreach (var bot in game.gameMode.playerGameInfos.Where(static info => info.IsPlainBot).ToArray())
        {
            if (game.gameMode is not { } mode || mode.playerGameInfos.Where(info => info.id != bot.id).ToArray() is not [_, ..] others)
                yield break;
            mode.SendRandomReactionFromBot(bot.id, others[URandom.gameplay.Range(0, others.Length)].id, 0);
            yield return Wait.Seconds(URandom.gameplay.Range(minInterval, maxInterval));
        }
    }
}
