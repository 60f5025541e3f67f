using System.Collections;
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>Bots have something to say about a match, too.</summary>
internal static class BotReactions
{
    private const string Messages = "ids_reaction_message_";

    /// <summary>Until the player has found his row.</summary>
    private const float Delay = 1;

    /// <summary>One after the other, each to anybody.</summary>
    public static IEnumerator Send(IGameService game, ILocaleService locale, float minInterval, float maxInterval)
    {
        yield return Wait.Seconds(Delay);
        while (game.gameMode is not { playerGameInfos.Count: > 0 })
            yield return null;
        var messages = locale.GetStrings(Messages).Length;
        foreach (var bot in game.gameMode.playerGameInfos.Where(static info => info.IsBot).ToArray())
        {
            if (game.gameMode is not { playerGameInfos: [_, ..] everyone } mode)
                yield break;
            var to = everyone[Random.Shared.Next(everyone.Count)].id;
            if (Random.Shared.NextSingle() > 0.5f && messages > 1)
                mode.SendReaction(bot.id, to, ReactionType.Message, Messages + Random.Shared.Next(1, messages).ToString(CultureInfo.InvariantCulture), 0);
            else if (EmoticonsData.Instance.GetAllEmoticons is [_, ..] emoticons)
                mode.SendReaction(bot.id, to, ReactionType.Emoticon, emoticons[Random.Shared.Next(emoticons.Length)].id.ToString(CultureInfo.InvariantCulture), 0);
            yield return Wait.Seconds(float.Lerp(minInterval, maxInterval, Random.Shared.NextSingle()));
        }
    }
}
