using System.Globalization;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Arsenal;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Lobby;

/// <summary>The picture of something that the player was given, on its way to the tab where it is found.</summary>
public sealed class FlyItem : DIBehaviour
{
    /// <summary>Tells how many there are.</summary>
    public SceneObject? countPrefab;

    public Image? itemIcon;
    public Image? glowIcon;
    public CrosshairInspect? crosshair;

    public void Init(ItemRecord item, int itemCount)
    {
        var isCrosshair = crosshair?.ShowItem(item) == true;
        itemIcon.SafeGetSceneObject().SafeSetActive(!isCrosshair);
        if (itemIcon.Exists())
            itemIcon.Sprite = ItemPictures.Icon(item);
        if (glowIcon.Exists())
        {
            glowIcon.Sprite = item.ItemRarity == ItemRarity.Common ? null : ItemPictures.Glow(item);
            glowIcon.Color = RarityColors.Instance.GetSubColorByType(item.ItemRarity);
            glowIcon.Owner.SetActive(glowIcon.Sprite.Exists());
        }
        if (itemCount <= 1 || !countPrefab.Exists())
            return;
        var amount = countPrefab.Copy(Transform.Parent);
        amount.SetActive(true);
        amount.Transform.Position = Transform.Position + new Vector3(0, 90, 0);
        amount.Get<FlyItemsCount>()?.Init(string.Create(CultureInfo.InvariantCulture, $"+{itemCount}"), RarityColors.Instance.GetColorByType(item.ItemRarity));
    }
}
