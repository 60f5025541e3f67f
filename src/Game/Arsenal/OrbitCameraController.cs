using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;

namespace Sixfold.Game.Arsenal;

/// <summary>A stage on which any item of the catalogue that has a model turns, with the colours and the effect of its rarity.</summary>
public sealed class OrbitCameraController : DIBehaviour
{
    /// <summary>Behind the item.</summary>
    public SceneObject? background;

    /// <summary>Parts of the background that take the rarity's colour.</summary>
    public List<Image> rarityImages = [];

    /// <summary>The light behind the item, which takes it as well, also without the background.</summary>
    public List<WorldPicture> rarityLights = [];

    public OrbitRotator? orbit;

    /// <summary>Holds the item. Its parent carries the item's scale and hangs below the rotator.</summary>
    public Transform? orbitContainer;

    /// <summary>Where the rarity's effect plays.</summary>
    public Transform? rarityFXContainer;

    /// <summary>Metres that an item may be wide and high.</summary>
    public Vector2 orbitSizeSettings = new(1, 0.5f);

    /// <summary>Hands that wear gloves on show.</summary>
    public SceneObject? glovesPreviewObject;

    /// <summary>A figure that shows costumes. Single clothes are seen better in their pictures.</summary>
    public SkinnableCharacter? mannequin;

    /// <summary>The badge of the item's collection.</summary>
    public Image? bigCollectionImage;

    public List<RarityEffect> rarityFXDatas = [];

    private const float FrontAngle = -90;

    private ItemStage? stage;
    private SceneObject? currentRarityFX;
    private ItemRarity prevRarity;

    public Transform? Container => orbitContainer;

    /// <summary>What has no model is shown by its picture.</summary>
    public bool IsEmpty => orbitContainer is not { ChildCount: > 0 };

    private ItemStage? Stage => stage ??= orbitContainer is null ? null : new ItemStage(orbitContainer, orbit, orbitSizeSettings);

    /// <summary>Shows an item in place of the last one. What has no model, as money, leaves the stage empty.</summary>
    public void SpawnItem(int itemId)
    {
        ClearItem();
        orbit?.ResetRotation();
        if (DBManager.itemTable.GetRecordById<ItemRecord>(itemId) is not { } item)
            return;
        bigCollectionImage.ShowCollection(item.collectionId);
        switch (item.ItemType)
        {
            case DBItemType.WeaponUpgrade when DBManager.weaponUpgradeTable.GetRecordByItemId(itemId)?.weaponRecord is { } weapon:
                CreateWeapon(weapon, DBManager.weaponSkinsTable.GetDefaultSkinByWeaponId(weapon.id)?.skinId ?? -1);
                break;
            case DBItemType.WeaponSkin when DBManager.weaponSkinsTable.GetRecordByItemId(itemId) is { weapon: { } painted } skin:
                CreateWeapon(painted, skin.skinId);
                break;
            case DBItemType.WeaponAccessories when DBManager.weaponAccessoriesTable.GetRecordByItemId(itemId) is { typeIndex: (int)WeaponAccessoriesType.Charms } charm:
                Show(World.Content.Load<SceneObject>(charm.accessoriesPath), -FrontAngle);
                break;
            case DBItemType.Skin when DBManager.skinTable.GetRecordByItemId(itemId) is { } clothes:
                CreateCharacterSkin(clothes);
                break;
        }
        SpawnRarityFX(item.ItemRarity);
    }

    public void ClearItem()
    {
        Stage?.Clear();
        orbitContainer?.LocalRotation = Quaternion.Identity;
    }

    public void SetActiveBackground(bool isShown) => background.SafeSetActive(isShown);

    public void SetBackgroundRarity(ItemRarity rarity) => SetBackgroundColor(RarityColors.Instance.GetColorByType(rarity));

    public void SetBackgroundColor(Color color)
    {
        foreach (var image in rarityImages)
            image.Color = color with { A = image.Color.A };
        foreach (var light in rarityLights)
            light.color = color with { A = light.color.A };
    }

    /// <summary>Stays while items of the same rarity follow each other.</summary>
    public void SpawnRarityFX(ItemRarity rarity)
    {
        if (rarity == prevRarity)
            return;
        prevRarity = rarity;
        if (currentRarityFX.Exists())
            currentRarityFX.Destroy();
        currentRarityFX = rarityFXContainer is null ? null : rarityFXDatas.Find(effect => effect.rarity == rarity)?.template?.Copy(rarityFXContainer);
    }

    private void CreateWeapon(WeaponRecord weapon, int skinId)
    {
        Stage?.ShowWeapon(weapon, skinId);
        if (orbitContainer is not null && DBManager.weaponUpgradeTable.GetCurrentWeaponUpgradeRecord(weapon.id) is { } level)
            (orbitContainer.Get<OrbitWeaponCustomize>() ?? orbitContainer.Owner.Add<OrbitWeaponCustomize>()).Init(level);
    }

    private void CreateCharacterSkin(SkinRecord skin)
    {
        if (skin.SkinClass == SkinClass.Masks)
        {
            ItemStage.AddEffect(Show(ResourceWrapper.GetMask(skin.skinPrefab), FrontAngle), skin);
            orbit?.Swing();
        }
        else if (skin.SkinClass == SkinClass.Gloves && glovesPreviewObject is not null)
            Stage?.ShowGloves(glovesPreviewObject, skin);
        else if (skin.SkinClass == SkinClass.Costumes && mannequin is not null)
            Dress(skin);
    }

    private void Dress(SkinRecord costume)
    {
        Show(mannequin!.Owner, FrontAngle);
        orbitContainer?.Owner.GetInChildren<SkinnableCharacter>()?.InitCostume(costume.id);
    }

    /// <summary>Guns are seen from their side, this from its front.</summary>
    private SceneObject? Show(SceneObject? template, float turn)
    {
        if (template is null)
            return null;
        orbitContainer?.LocalRotation = Angles.ToRotation(new Vector3(0, turn, 0));
        return Stage?.ShowThing(template);
    }
}
