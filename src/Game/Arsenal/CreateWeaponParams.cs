using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Arsenal;

public sealed class CreateWeaponParams : NotificationParams
{
    public WeaponRecord? WeaponRecord;

    public static CreateWeaponParams Get(WeaponRecord weaponRecord) => new() { WeaponRecord = weaponRecord };
}
