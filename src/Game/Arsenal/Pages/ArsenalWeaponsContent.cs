using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>The page of guns and knives. The button of each class shows what the player takes along.</summary>
public sealed class ArsenalWeaponsContent : ArsenalContent
{
    public ArsenalRankContainerItem? rankContainerItem;
    public ArsenalUnequipWeaponItem? uneqipItem;

    public Image? assaultCurWeapImage, shotgunCurWeapImage, sniperCurWeapImage, machineGunCurWeapImage, pistolCurWeapImage, kniveCurWeapImage, heavyCurWeapImage;
    public Label? assaultEmptyText, shotgunEmptyText, sniperEmptyText, machineGunEmptyText, pistolEmptyText, kniveEmptyText, heavyEmptyText;
    public NewItemsNotification? assaultNotification, shotgunNotification, sniperNotification, machineNotification, pistolNotification, kniveNotification, heavyNotification;

    [Inject] private readonly ILocaleService localeService = null!;

    public void LoadAssaultRifles() => LoadWeapons(WeaponClass.AssaultRifle);

    public void LoadShotguns() => LoadWeapons(WeaponClass.Shotgun);

    public void LoadSniperRifles() => LoadWeapons(WeaponClass.SniperRifle);

    public void LoadMachineGuns() => LoadWeapons(WeaponClass.MachineGun);

    public void LoadPistols() => LoadWeapons(WeaponClass.Pistol);

    public void LoadKnives() => LoadWeapons(WeaponClass.Knife);

    public void LoadHeavy() => LoadWeapons(WeaponClass.Heavy);

    public void LoadWeapons(WeaponClass weaponClass)
    {
        UISoundType.ArsenalWeaponType.Play(weaponClass);
        var canBeEmpty = weaponClass is not (WeaponClass.AssaultRifle or WeaponClass.Pistol or WeaponClass.Knife) && UserDBManager.user.Current.isMetaTutorialFinished;
        List(rankContainerItem, rank => ItemsOf(rank, weaponClass), SortingType.ByWeaponPower, makeFirst: canBeEmpty ? list => MakeEmptyRow(list, weaponClass) : null);
    }

    /// <summary>Shows on the button of a class what the player takes along.</summary>
    public void UpdateWeaponImage(WeaponClass weaponClass)
    {
        var (picture, emptyText, news) = ButtonOf(weaponClass);
        var worn = DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(UserDBManager.user.Current.GetIdWeaponUpgradeBySlot((int)weaponClass))?.weaponRecord;
        // When a new gun has led the player here, the word "empty" would send the player away again.
        emptyText.Write(worn is not null ? "" : localeService.GetString(news is { IsShown: true } ? "ids_new" : "ids_empty_slot"));
        if (picture is null)
            return;
        picture.Sprite = worn is null ? null : World.Content.Load<Sprite>($"{WeaponTable.WeaponSolidIconsPath}/{worn.weaponIcon}Solid");
        picture.Enabled = picture.Sprite is not null;
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.ChangeWeapon, (_, sent) => UpdateWeaponImage((WeaponClass)Convert.ToInt32(sent?.GetData)));
    }

    protected override void MarkNewItems()
    {
        NewItemMarks.Show(
            [assaultNotification, shotgunNotification, sniperNotification, machineNotification, pistolNotification, kniveNotification, heavyNotification],
            item => item.Weapon is { } weapon ? ButtonOf(weapon.WeaponClass).News : null);
        UpdateWeaponImages();
    }

    /// <summary>A weapon stands there with the highest level that the player owns.</summary>
    private static List<ItemRecord> ItemsOf(int rank, WeaponClass weaponClass) =>
    [
        .. from weapon in DBManager.weaponTable.GetRecordsForRankByClass(rank, weaponClass) ?? []
           let level = UserDBManager.userInventory.GetCurrentWeaponUpgradeRecord(weapon.id) ?? DBManager.weaponUpgradeTable.GetBaseWeaponUpgradeRecord(weapon.id)
           where level?.itemRecord is not null
           select level.itemRecord,
    ];

    private void UpdateWeaponImages()
    {
        for (var weaponClass = WeaponClass.AssaultRifle; weaponClass < WeaponClass.Grenade; weaponClass++)
            UpdateWeaponImage(weaponClass);
    }

    private void MakeEmptyRow(RectTransform list, WeaponClass weaponClass) => uneqipItem?.Copy(list).Init(weaponClass, this);

    private (Image? Picture, Label? EmptyText, NewItemsNotification? News) ButtonOf(WeaponClass weaponClass) => weaponClass switch
    {
        WeaponClass.AssaultRifle => (assaultCurWeapImage, assaultEmptyText, assaultNotification),
        WeaponClass.Shotgun => (shotgunCurWeapImage, shotgunEmptyText, shotgunNotification),
        WeaponClass.SniperRifle => (sniperCurWeapImage, sniperEmptyText, sniperNotification),
        WeaponClass.MachineGun => (machineGunCurWeapImage, machineGunEmptyText, machineNotification),
        WeaponClass.Pistol => (pistolCurWeapImage, pistolEmptyText, pistolNotification),
        WeaponClass.Knife => (kniveCurWeapImage, kniveEmptyText, kniveNotification),
        WeaponClass.Heavy => (heavyCurWeapImage, heavyEmptyText, heavyNotification),
        _ => (null, null, null),
    };
}
