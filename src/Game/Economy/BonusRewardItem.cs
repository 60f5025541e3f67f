/*
 * Shows a reward pack on a card that has two sets of images, one for unique things and one for
 * what is counted. Init decides which set applies, switches the other off, and fills the icon,
 * glow and count from the pack, so a card can be given another pack by calling it again.
 */
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>The picture of a pack: a single thing fills the card, and what comes in numbers has its number.</summary>
public sealed class BonusRewardItem : Component
{
    /// <summary>For what comes in numbers.</summary>
    public Image? iconImage, iconGlowImage;

    /// <summary>For single things.</summary>
    public Image? weaponIconImage, weaponIconGlowImage;

    public Label? countText;

    public RewardPack CurrentRewardPack { get; private set; }

    public void Init(RewardPack pack)
    {
        CurrentRewardPack = pack;
        // A pack without a record, such as plain money, counts as not single.
        var isSingle = pack.Record is { } thing && Belongings.IsUnique(thing);
        foreach (var image in (Image?[])[iconImage, iconGlowImage])
            image?.Owner.SetActive(!isSingle);
        foreach (var image in (Image?[])[weaponIconImage, weaponIconGlowImage])
            image?.Owner.SetActive(isSingle);
        var look = pack.GetIconInfo();
        (isSingle ? weaponIconImage : iconImage)?.Sprite = look.item_icon;
        if ((isSingle ? weaponIconGlowImage : iconGlowImage) is { } glow)
        {
            // Has to follow the loops above, which switch on the glow of the chosen set even if
            // this pack has no glow picture.
            glow.Owner.SetActive(look.item_glow_icon is not null);
            (glow.Sprite, glow.Color) = (look.item_glow_icon, look.item_rarity_color);
        }
        // A count of 50 reads "x50"; a single thing clears the text left by an earlier pack.
        countText.Write(isSingle ? "" : string.Create(CultureInfo.InvariantCulture, $"x{pack.count}"));
        countText?.Color = pack.Money is not MoneyType.None and var money ? ResourcesConfigs.Instance.GetColorByType(money) : Color.White;
    }

    protected override void OnEnable() => Get<ClipPlayer>()?.Play();
}
