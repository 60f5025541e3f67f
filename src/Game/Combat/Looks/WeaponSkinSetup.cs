using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>Paints a model of a weapon.</summary>
public sealed class WeaponSkinSetup : Component
{
    /// <summary>By the mesh indexes of the catalogue's skins. Empty takes all of the model, in its own order.</summary>
    public List<MeshRenderer> meshes = [];

    /// <summary>What each mesh wears without paint.</summary>
    private Material[][]? plain;

    /// <param name="skinId">0 and unknown ones leave the paint as it is.</param>
    public void InitWeaponSkin(int skinId)
    {
        if (skinId <= 0 || DBManager.weaponSkinsTable.GetRecordById<WeaponSkinRecord>(skinId) is not { } skin)
            return;
        // Now, before anything hangs on the weapon that isn't part of it.
        if (meshes.Count == 0)
            Owner.GetAllInChildren(meshes, evenInactive: true);
        plain ??= [.. meshes.Select(static mesh => mesh.Materials)];
        // A paint doesn't cover every part, and the one before it may have covered more.
        for (var i = 0; i < meshes.Count; i++)
            meshes[i].Materials = plain[i];
        foreach (var links in skin.GetSkinLinks.GroupBy(link => link.meshIndex))
        {
            if (links.Key < 0 || links.Key >= meshes.Count)
                continue;
            var painted = meshes[links.Key];
            // A pair of pistols is the same model twice.
            foreach (var mesh in meshes)
                if (mesh.Model == painted.Model && mesh.Part == painted.Part)
                    mesh.Materials = [.. links.Select(link => link.material)];
        }
    }
}
