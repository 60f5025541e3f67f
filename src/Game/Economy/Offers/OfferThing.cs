/*
 * Turns an item or an amount of money into an icon, a colour and a text, which both public Show
 * methods hand to the private one; OfferItem copies the prefab for each entry and calls the one
 * that fits.
 */
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>One of the things in an offer, lit by what it is worth.</summary>
public sealed class OfferThing : DIBehaviour
{
    public Image? picture, light;
    public Label? nameText;

    /// <summary>The player has it and would get nothing for it.</summary>
    public SceneObject? ownedMark;

    [Inject] private readonly ILocaleService localeService = null!;

    public void Show(ItemRecord item, int count)
    {
        ownedMark.SafeSetActive(Belongings.IsDuplicate(item));
        var name = RewardPacks.NameOf(item, localeService);
        Show(ItemPictures.Icon(item), RarityColors.Instance.GetColorByType(item.ItemRarity), count > 1 ? string.Create(CultureInfo.InvariantCulture, $"{name} x{count}") : name);
    }

    public void Show(MoneyType money, int count) => Show(
        ResourcesConfigs.Instance.GetPictureByType(money), ResourcesConfigs.Instance.GetColorByType(money), count.ToString(CultureInfo.InvariantCulture));

    private void Show(Sprite? icon, Color color, string text)
    {
        picture?.Sprite = icon;
        // The alpha already set on the light stays, and only the colour changes. Without a light
        // the right side isn't evaluated, so light.Color can't fail on null.
        light?.Color = color.WithAlpha(light.Color.A);
        nameText.Write(text);
    }
}
