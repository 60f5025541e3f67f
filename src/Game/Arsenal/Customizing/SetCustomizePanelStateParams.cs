/*
 * Carries a customizing state with the weapon it concerns; CustomizePanel and StatTracksPanel
 * build it through Get, the latter without a weapon.
 */
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Arsenal;

public sealed class SetCustomizePanelStateParams : NotificationParams
{
    /// <summary>The weapon being customised.</summary>
    public WeaponUpgradeRecord? WeaponUpgradeRecord;

    public CustomizePanel.State State;

    public static SetCustomizePanelStateParams Get(WeaponUpgradeRecord? weaponUpgradeRecord, CustomizePanel.State state) =>
        new() { WeaponUpgradeRecord = weaponUpgradeRecord, State = state };
}
