using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Combat;

/// <summary>Shows items on the controls of a match.</summary>
internal static class WeaponPictures
{
    /// <summary>Common things don't glow.</summary>
    public static void Show(Image? icon, Image? glow, Sprite? picture, Sprite? light, ItemRarity rarity)
    {
        if (icon is not null)
            icon.Sprite = picture;
        if (glow is null)
            return;
        glow.Owner.SetActive(rarity != ItemRarity.Common);
        (glow.Sprite, glow.Color) = (light, RarityColors.Instance.GetSubColorByType(rarity));
    }

    /// <param name="skin">Its paint; null shows it as it comes.</param>
    public static void Show(Image? icon, Image? glow, ItemRecord weapon, WeaponSkinRecord? skin) =>
        Show(icon, glow, skin?.GetIcon ?? ItemPictures.Icon(weapon), skin?.GetGlowIcon ?? ItemPictures.Glow(weapon), RareOne(weapon, skin).ItemRarity);

    /// <summary>Whose rarity and collection count. The paint that a weapon comes in says nothing about how rare the weapon is.</summary>
    public static ItemRecord RareOne(ItemRecord weapon, WeaponSkinRecord? skin) => skin is { isDefault: false, item: { } paint } ? paint : weapon;

    /// <summary>With the name of its paint, unless it is the one that the weapon comes in.</summary>
    public static string Name(ILocaleService words, ItemRecord weapon, WeaponSkinRecord? skin)
    {
        var name = words.GetItemName(weapon);
        return skin is { isDefault: false, item: { } paint } ? $"{name} {words.GetItemName(paint)}" : name;
    }
}
