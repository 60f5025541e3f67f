using System.Numerics;

namespace Sixfold.Game.Data;

public sealed class WeaponSizeByClassData
{
    public WeaponClass weaponClass;
    public Vector3 scale;
}
