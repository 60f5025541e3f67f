/*
 * Keeps one list of emoticons per rarity and finds entries by id, by place or at random.
 * GetEmoticonsByType picks the list for lookups by rarity, while the lookup by id searches all
 * three lists joined.
 */
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>The emoticons by rarity. There are none above <see cref="ItemRarity.Epic"/>.</summary>
public sealed class EmoticonsData : DataAsset
{
    public List<EmoticonData> CommonEmoticons = [];
    public List<EmoticonData> RareEmoticons = [];
    public List<EmoticonData> EpicEmoticons = [];

    public static EmoticonsData Instance => DataSet.Load<EmoticonsData>("Settings/DataSets/EmoticonsData");

    /// <summary>A new array, common ones first.</summary>
    public EmoticonData[] GetAllEmoticons => [.. CommonEmoticons, .. RareEmoticons, .. EpicEmoticons];

    public EmoticonData? GetEmoticonById(int id) => Array.Find(GetAllEmoticons, emoticon => emoticon.id == id);

    /// <summary>
    /// Null for a rarity without a list, but an index outside an existing list throws.
    /// </summary>
    public Sprite? GetEmoticon(ItemRarity rarity, int index) => GetEmoticonsByType(rarity)?[index].icon;

    /// <summary>
    /// Draws from the visual random source, not the core one that picks avatars.
    /// </summary>
    public Sprite? GetRandomEmoticonByRarity(ItemRarity rarity) =>
        GetEmoticonsByType(rarity) is { } emoticons ? emoticons[URandom.visual.Range(0, emoticons.Count)].icon : null;

    public List<EmoticonData>? GetEmoticonsByType(ItemRarity rarity) => rarity switch
    {
        ItemRarity.Common => CommonEmoticons,
        ItemRarity.Rare => RareEmoticons,
        ItemRarity.Epic => EpicEmoticons,
        _ => null,
    };
}
