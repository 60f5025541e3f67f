using Sixfold.Engine;

namespace Sixfold.Game.Data;

public sealed partial class WeaponSkinRecord
{
    public Sprite? GetIcon => World.Current.Content.Load<Sprite>($"{WeaponSkinsTable.WeaponIconsPath}/{weapon?.weaponIcon}/{skinIcon}");

    public Sprite? GetGlowIcon => World.Current.Content.Load<Sprite>($"{WeaponSkinsTable.WeaponIconsPath}/{weapon?.weaponIcon}/{weapon?.weaponIcon}_glow");

    public WeaponSkinLinkData[] GetSkinLinks => MeshMaterials.Read(
        meshIndexList,
        materialList,
        name => World.Current.Content.Load<Material>($"{WeaponSkinsTable.WeaponSkinPath}/{weapon?.weaponIcon}/{name}"),
        (mesh, material) => new WeaponSkinLinkData(mesh, material));
}
