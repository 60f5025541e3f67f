using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>The panel under an inspected weapon where its accessories are tried on, bought and equipped. After a death it is a small shop.</summary>
public sealed class CustomizePanel : DIBehaviour
{
    [Inject] private readonly ILocaleService locale_service = null!;

    public enum State
    {
        None = 0,
        Charms = 1,
        Crosshairs = 2,
        Reticles = 3,
        WeaponSkins = 4,
        IngameShop = 5,
    }

    /// <summary>What is tried on.</summary>
    public WeaponAccesItem? SelectedItem { get; set; }

    public WeaponAccesItem? EquipedItem { get; set; }

    /// <summary>Opens for a weapon, or without one as the shop.</summary>
    public void Open(WeaponUpgradeRecord? weapon_upgrade_record) =>
        Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Notice(locale_service, "ids_arsenal", "ids_coming_soon_note"));

    /// <summary>Slides away and drops what was only tried on.</summary>
    public void Close() { }

    /// <summary>Without motion.</summary>
    public void CloseImmidiate() { }

    /// <param name="state">A <see cref="State"/>.</param>
    public void OnClickTopPanelButton(int state) => throw ComesLater();

    public void LoadCharmItems() => throw ComesLater();

    public void LoadCrosshairItems() => throw ComesLater();

    public void LoadReticleItems() => throw ComesLater();

    public void LoadWeaponSkinItems() => throw ComesLater();

    public void LoadWeaponSkinItemsWithoutRank() => throw ComesLater();

    public void DrawIngameShop() => throw ComesLater();

    /// <summary>Lists a weapon's paints without opening.</summary>
    public void LoadSkins(WeaponUpgradeRecord weapon_upgrade_record) => throw ComesLater();

    public void StopLoadSkins() => throw ComesLater();

    public void ClearSkinItems() => throw ComesLater();

    public void SetActiveApplyButtonObject(bool isActive) => throw ComesLater();

    /// <summary>Equips what is tried on, or buys it first.</summary>
    public void ApplyAccessories() => throw ComesLater();

    /// <inheritdoc cref="ApplyAccessories"/>
    public void ApplyWeaponSkin() => throw ComesLater();

    private static NotImplementedException ComesLater() => new("Weapons can't be customised yet.");
}
