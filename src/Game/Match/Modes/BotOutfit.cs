using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Match;

/// <summary>Dresses bots from what a player of their rank could buy, each differently from the others as far as it goes.</summary>
internal static class BotOutfit
{
    private const float BareShare = 0.5f;
    private const float CostumeShare = 0.05f;

    /// <param name="bot">With his rank.</param>
    /// <param name="others">Whose clothes he had better not wear too.</param>
    public static void PutOn(PlayerGameInfo bot, IReadOnlyList<PlayerGameInfo> others)
    {
        var random = URandom.core;
        bot.TshirtSkinID = Pick(SkinClass.Tshirts, static info => info.TshirtSkinID);
        bot.PantsSkinID = Pick(SkinClass.Pants, static info => info.PantsSkinID);
        bot.GlovesSkinID = Pick(SkinClass.Gloves, static info => info.GlovesSkinID);
        bot.GlassesSkinID = random.value < BareShare ? 0 : Pick(SkinClass.Glasses, static info => info.GlassesSkinID);
        bot.MaskSkinID = random.value < BareShare ? 0 : Pick(SkinClass.Masks, static info => info.MaskSkinID);
        bot.CostumeID = random.value < CostumeShare ? Pick(SkinClass.Costumes, static info => info.CostumeID) : 0;

        // One of those that the fewest others wear; 0 when his rank allows none.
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
