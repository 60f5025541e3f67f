using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Match;

/// <summary>Dresses a bot in what a player of its rank could buy, if possible differently from the others.</summary>
internal static class BotOutfit
{
    private const float BareShare = 0.5f;
    private const float CostumeShare = 0.05f;

    /// <param name="bot">The bot's record, with its rank.</param>
    /// <param name="others">Participants whose clothes the bot should avoid.</param>
    public static void PutOn(PlayerGameInfo bot, IReadOnlyList<PlayerGameInfo> others)
    {
        var random = URandom.core;
        bot.TshirtSkinID = Pick(SkinClass.Tshirts, static info => info.TshirtSkinID);
        bot.PantsSkinID = Pick(SkinClass.Pants, static info => info.PantsSkinID);
        bot.GlovesSkinID = Pick(SkinClass.Gloves, static info => info.GlovesSkinID);
        bot.GlassesSkinID = random.value < BareShare ? 0 : Pick(SkinClass.Glasses, static info => info.GlassesSkinID);
        bot.MaskSkinID = random.value < BareShare ? 0 : Pick(SkinClass.Masks, static info => info.MaskSkinID);
        bot.CostumeID = random.value < CostumeShare ? Pick(SkinClass.Costumes, static info => info.CostumeID) : 0;

        // Draws one of the pieces that the fewest others wear; 0 when the bot's rank allows none.
        int Pick(SkinClass kind, Func<PlayerGameInfo, int> worn)
        {
            var free = DBManager.skinTable.GetRecordsByClass(kind)
                .Where(skin => skin.item!.requiredRank <= bot.rank)
                .GroupBy(skin => others.Count(info => worn(info) == skin.id))
                .MinBy(static equal => equal.Key)?.ToArray() ?? [];
            return free.Length > 0 ? free[random.Range(0, free.Length)].id : 0;
        }
    }
}
