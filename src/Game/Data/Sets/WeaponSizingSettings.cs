using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>How large a weapon is while a character wears it.</summary>
public sealed class WeaponSizingSettings : DataAsset
{
    public Vector3 defaultSize = new(0.4f, 0.4f, 0.4f);
    public WeaponSizeData[] weapons = [];
    public WeaponSizeByClassData[] defaultClassesSize = [];

    public static WeaponSizingSettings Instanse => DataSet.Load<WeaponSizingSettings>("Settings/DataSets/WeaponSizing");

    /// <summary>The weapon's own size, else its class's, else the usual one.</summary>
    public Vector3 GetScaleByWeaponID(int weaponID)
    {
        if (DBManager.weaponTable.GetRecordById<WeaponRecord>(weaponID) is not { } weapon)
            return defaultSize;

        return Array.Find(weapons, entry => entry.weaponID == weaponID)?.scale
            ?? Array.Find(defaultClassesSize, entry => entry.weaponClass == weapon.WeaponClass)?.scale
            ?? defaultSize;
    }
}
