using System.Numerics;

namespace Sixfold.Game.Data;

public sealed class WeaponSizeData
{
    public int weaponID;
    public Vector3 scale;
}
