using Sixfold.Engine;

namespace Sixfold.Game.Core;

public sealed class PlayerDeathParams : NotificationParams
{
    public SceneObject? Player;

    /// <summary>Null when no other character was involved.</summary>
    public SceneObject? Killer;

    /// <summary>Catalogue id of the killing weapon's upgrade.</summary>
    public int IdWeaponUpgrade;

    public static PlayerDeathParams Get(SceneObject? player, SceneObject? attaker, int idWeaponUpgrade) =>
        new() { Player = player, Killer = attaker, IdWeaponUpgrade = idWeaponUpgrade };
}
