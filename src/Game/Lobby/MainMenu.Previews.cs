using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Arsenal;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Lobby;

/// <content>What is looked at in the lobby: one item that turns before a camera, and the weapon in the player's own hands.</content>
public sealed partial class MainMenu
{
    /// <summary>Holds the item on show; its parent carries the item's scale and hangs below <see cref="orbit"/>.</summary>
    public Transform? itemOrbitContainer;

    public OrbitRotator? orbit;

    /// <summary>Metres that an item on show may be wide and high.</summary>
    public Vector2 _orbitSizeSettings = new(1, 0.5f);

    /// <summary>Holds the weapon in the first-person view.</summary>
    public LobbyPlayerInspect? _playerInspect;

    /// <summary>Take the colour of the shown item's rarity.</summary>
    public List<WorldPicture> rarityImages = [];

    /// <summary>Hands that wear gloves on show.</summary>
    public SceneObject? glovesPreviewObject;

    /// <summary>The badge of the collection that the shown item belongs to, and that of the character's clothes.</summary>
    public WorldPicture? orbitCollectionIcon, playerOrbitCollectionIcon;

    /// <summary>Where the effect of an item's rarity plays, and that of the character's clothes.</summary>
    public Transform? itemRarityFXContainer, playerRarityFXContainer;

    public SceneObject? rareFXPrefab, epicFXPrefab, exoticFXPrefab, polarFXPrefab;

    /// <summary>Plays around an item that comes out of a case.</summary>
    public SceneObject? openWeaponFX;

    private ItemStage? stage;
    private OrbitWeaponCustomize? _orbitWeaponCustomize;
    private SceneObject? currentRarityFX, currentOpenWeaponFX;
    private int _currentOrbitItemId;

    private void SubscribePreviews()
    {
        if (itemOrbitContainer is not null)
            stage = new ItemStage(itemOrbitContainer, orbit, _orbitSizeSettings);
        Subscribe(NotificationType.ChangePlayerOrbitCollectionIcon, (_, data) => ShowCollection(playerOrbitCollectionIcon, Number(data?.GetData)));
        Subscribe(NotificationType.UpdateRarityFXInOrbit, (_, data) => ShowRarityFX(itemRarityFXContainer, (ItemRarity)Number(data?.GetData)));
        Listen(NotificationType.CreateCharmInOrbitMainMenu, 3, data => ShowCharm(Number(data[0]), data[1] is true, data[2] is true));
        Listen(NotificationType.CreateWeaponInOrbitMainMenu, 3, data => ShowWeapon(Number(data[0]), data[1] is true, data[2] is true, data.Length > 3 ? Number(data[3]) : -1));
        Listen(NotificationType.CreateSkinInOrbitMainMenu, 4, data => ShowSkin(Number(data[0]), data[1] is true, data[2] is true, data[3] is true));
        Subscribe(NotificationType.CreateWeaponInFirstPersonMainMenu, (_, data) => TakeInHands(Number(data?.GetData)));
        Subscribe(NotificationType.ClearWeaponInOrbit, (_, _) => ClearOrbit());
        Subscribe(NotificationType.RemoveWeaponInFirstPersonMainMenu, (_, _) => _playerInspect?.RemoveCurrentWeapon());
        Listen(NotificationType.ChangeViewWeaponSkin, 2, data => Repaint(Number(data[0]), Number(data[1])));
    }

    private void Listen(NotificationType type, int count, Action<object[]> handler) => Subscribe(type, (_, data) =>
    {
        if (data?.GetData is object[] values && values.Length >= count)
            handler(values);
    });

    /// <summary>Ids and enumerations travel as either.</summary>
    private static int Number(object? boxed) => boxed is int or Enum ? Convert.ToInt32(boxed) : 0;

    /// <param name="itemId">Of any level of the weapon.</param>
    /// <param name="resetsTurn">Shows it from its side again.</param>
    /// <param name="showsRarity">With the effect of its rarity.</param>
    /// <param name="skinId">-1 for the player's own choice.</param>
    private void ShowWeapon(int itemId, bool resetsTurn, bool showsRarity, int skinId)
    {
        if (stage is null || itemOrbitContainer is null || DBManager.weaponUpgradeTable.GetRecordByItemId(itemId)?.weaponRecord is not { item: { } item } weapon)
            return;
        Dispatch(NotificationType.ChangeGlowIntensity, new NotificationParams(-1f));
        if (resetsTurn)
            orbit?.ResetRotation();
        _orbitWeaponCustomize ??= itemOrbitContainer.Get<OrbitWeaponCustomize>() ?? itemOrbitContainer.Owner.Add<OrbitWeaponCustomize>();
        var shown = stage.ShowWeapon(weapon, skinId)?.item ?? item;
        ShowCollection(orbitCollectionIcon, shown.collectionId);
        ShowRarity(shown.ItemRarity, showsRarity ? itemRarityFXContainer : null);
        _currentOrbitItemId = item.id;
        if (DBManager.weaponUpgradeTable.GetCurrentWeaponUpgradeRecord(weapon.id) is { } level)
            _orbitWeaponCustomize.Init(level);
        _playerInspect?.RemoveCurrentWeapon();
    }

    private void ShowCharm(int itemId, bool resetsTurn, bool showsRarity)
    {
        if (stage is null || DBManager.weaponAccessoriesTable.GetRecordByItemId(itemId) is not { item: { } item } charm)
            return;
        Dispatch(NotificationType.ChangeGlowIntensity, new NotificationParams(-1f));
        if (resetsTurn)
            orbit?.ResetRotation();
        stage.Clear();
        if (World.Content.Load<SceneObject>(charm.accessoriesPath) is { } template)
            stage.ShowThing(template);
        ShowRarity(item.ItemRarity, showsRarity ? itemRarityFXContainer : null);
        _currentOrbitItemId = item.id;
        _playerInspect?.RemoveCurrentWeapon();
    }

    /// <summary>The character tries clothes on; gloves are seen from near.</summary>
    /// <param name="itemId">Of the skin.</param>
    /// <param name="resetsTurn">Shows them from the front again.</param>
    /// <param name="showsRarity">With the effect of its rarity.</param>
    /// <param name="showsMask">Also a mask.</param>
    private void ShowSkin(int itemId, bool resetsTurn, bool showsRarity, bool showsMask)
    {
        if (resetsTurn)
            orbit?.ResetRotation();
        var character = LobbyCharacterModelView.Instance?.SkinnedCharacter;
        character?.RemoveCostume();
        var anchor = playerRarityFXContainer;
        if (DBManager.skinTable.GetRecordByItemId(itemId) is { item: { } item } skin)
        {
            ShowCollection(orbitCollectionIcon, item.collectionId);
            switch (skin.SkinClass)
            {
                case SkinClass.Costumes:
                    character?.InitCostume(skin.id);
                    break;
                case SkinClass.Gloves:
                    if (glovesPreviewObject is not null)
                        stage?.ShowGloves(glovesPreviewObject, skin);
                    anchor = itemRarityFXContainer;
                    break;
                case SkinClass.Masks when !showsMask:
                case SkinClass.Insignias:
                    anchor = null;
                    break;
                default:
                    character?.InitBySkinClass(skin.SkinClass, skin.id);
                    break;
            }
            ShowRarity(item.ItemRarity, showsRarity ? anchor : null);
        }
        else if (!showsRarity)
        {
            RemoveRarityFX();
        }
    }

    private void Repaint(int weaponId, int skinId)
    {
        if (itemOrbitContainer is { ChildCount: > 0 } && itemOrbitContainer.GetChild(0) is var model && model.Get<WeaponSkinSetup>() is { } paint)
        {
            var shown = DBManager.weaponUpgradeTable.GetRecordByItemId(_currentOrbitItemId)?.idWeapon ?? weaponId;
            var skin = skinId > 0 ? DBManager.weaponSkinsTable.GetRecordById<WeaponSkinRecord>(skinId) : DBManager.weaponSkinsTable.GetDefaultSkinByWeaponId(shown);
            if (skin?.item is { } item)
            {
                paint.InitWeaponSkin(skin.skinId);
                ItemStage.Jump(model.Owner);
                ShowCollection(orbitCollectionIcon, item.collectionId);
                ShowRarity(item.ItemRarity, itemRarityFXContainer);
            }
        }
        DressCharacter();
    }

    private void ClearOrbit()
    {
        _currentOrbitItemId = 0;
        stage?.Clear();
        ShowRarity(ItemRarity.Common, null);
    }

    private void TakeInHands(int itemId)
    {
        if (_playerInspect is null || DBManager.weaponUpgradeTable.GetRecordByItemId(itemId) is not { } level)
            return;
        _playerInspect.ResetCustomizeStates();
        _playerInspect.CreateWeapon(level.id);
        BlurRange(false);
    }

    /// <param name="badge">Hidden for what belongs to none.</param>
    /// <param name="collectionId">Of its record.</param>
    private void ShowCollection(WorldPicture? badge, int collectionId)
    {
        if (!badge.Exists())
            return;
        var collection = DBManager.collectionsTable.GetRecordById<CollectionRecord>(collectionId);
        badge.Owner.SetActive(collection is not null);
        if (collection is not null)
            badge.Sprite = World.Content.Load<Sprite>(collection.smallIconPath);
    }

    /// <param name="rarity">Colours what stands around the item.</param>
    /// <param name="place">Where its effect plays; null for none.</param>
    private void ShowRarity(ItemRarity rarity, Transform? place)
    {
        var color = RarityColors.Instance.GetColorByType(rarity);
        foreach (var picture in rarityImages)
            picture.color = color with { A = picture.color.A };
        ShowRarityFX(place, rarity);
    }

    private void ShowRarityFX(Transform? place, ItemRarity rarity)
    {
        RemoveRarityFX();
        var template = rarity switch
        {
            ItemRarity.Rare => rareFXPrefab,
            ItemRarity.Epic => epicFXPrefab,
            ItemRarity.Exotic => exoticFXPrefab,
            ItemRarity.PolarAurora => polarFXPrefab,
            _ => null,
        };
        currentRarityFX = place is null ? null : template?.Copy(place);
    }

    private void RemoveRarityFX()
    {
        if (currentRarityFX.Exists())
            currentRarityFX.Destroy();
        currentRarityFX = null;
    }
}
