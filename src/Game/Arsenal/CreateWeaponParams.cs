using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Arsenal;

/// <summary>Only for whoever builds on the game, which itself uses <c>NotificationParams</c>.</summary>
public sealed class CreateWeaponParams : NotificationParams
{
    public WeaponRecord? WeaponRecord;

    public static CreateWeaponParams Get(WeaponRecord weaponRecord) => new() { WeaponRecord = weaponRecord };
}
