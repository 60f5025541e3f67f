using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Arsenal;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>A reward on a card: its picture before the light of its rarity, how many there are, and its name.</summary>
public sealed class RewardFace : DIBehaviour
{
    /// <summary>The thing and its glowing outline.</summary>
    public Image? icon, glow;

    /// <summary>Takes the place of the picture for a crosshair.</summary>
    public CrosshairInspect? crosshair;

    /// <summary>The light behind it, which keeps its own strength.</summary>
    public Image? light;

    /// <summary>Empty for a single one.</summary>
    public Label? count;

    public Label? nameText;

    [Inject] private readonly ILocaleService locale = null!;

    public void Show(RewardPack reward)
    {
        // A card may be filled before its parts have been set up.
        if (locale is null)
            App.Inject(this);
        var look = reward.GetIconInfo();
        Show(icon, crosshair?.ShowItem(reward.Record) is true ? null : look.item_icon);
        Show(glow, look.item_glow_icon);
        glow?.Color = look.item_rarity_color;
        light?.Color = look.item_rarity_color.WithAlpha(light.Color.A);
        count.Write(reward.count >= 2 ? string.Create(CultureInfo.InvariantCulture, $"x{reward.count}") : "");
        count?.Color = look.item_rarity_color;
        nameText.Write(RewardPacks.NameOf(reward, locale!));
    }

    private static void Show(Image? image, Sprite? sprite)
    {
        image?.Sprite = sprite;
        image?.Owner.SetActive(sprite is not null);
    }
}
