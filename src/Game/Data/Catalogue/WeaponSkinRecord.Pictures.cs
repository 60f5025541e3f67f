/*
 * Turns the paint's catalogue fields into sprites and materials, and stores none of the results in
 * the record.
 */
using Sixfold.Engine;

namespace Sixfold.Game.Data;

public sealed partial class WeaponSkinRecord
{
    public Sprite? GetIcon => item == null ? null : ItemPictures.Icon(item);

    public Sprite? GetGlowIcon => item == null ? null : ItemPictures.Glow(item);

    /// <summary>
    /// Each name is tried in the folder of the weapon's icon name first, then directly under the
    /// skin root.
    /// </summary>
    public WeaponSkinLinkData[] GetSkinLinks => MeshMaterials.Read(
        meshIndexList,
        materialList,
        name => Find($"{weapon?.weaponIcon}/{name}") ?? Find(name),
        (mesh, material) => new WeaponSkinLinkData(mesh, material));

    // Paints for all guns don't lie in one weapon's folder.
    private static Material? Find(string name) => World.Current.Content.Load<Material>($"{WeaponSkinsTable.WeaponSkinPath}/{name}");
}
