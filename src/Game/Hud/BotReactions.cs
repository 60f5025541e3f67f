using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Match;

namespace Sixfold.Game.Hud;

/// <summary>Bots have something to say about a match, too. Those that stand in for a player keep silent: their words would be his.</summary>
internal static class BotReactions
{
    /// <summary>Until the player has found his row.</summary>
    private const float Delay = 1;

    /// <summary>One after the other, each to anybody else.</summary>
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
