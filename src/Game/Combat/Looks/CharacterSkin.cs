using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>The parts of a body that wear one kind of skin.</summary>
public sealed class CharacterSkin
{
    public SkinClass skinClass;

    /// <summary>One for each cut, of which the skin names the one that is worn. Their first material is the skin's.</summary>
    public MeshRenderer[] meshes = [];

    /// <summary>Worn without a skin, by the place of the mesh.</summary>
    public Material[] default_materials = [];

    /// <summary>Glasses and masks are only there while they are worn.</summary>
    private bool IsOptional => skinClass is SkinClass.Glasses or SkinClass.Masks;

    /// <param name="skinId">0 takes it off. An unknown one, or one of another kind, changes nothing.</param>
    public void Init(int skinId)
    {
        if (skinId <= 0)
        {
            Show(IsOptional ? -1 : 0);
            for (var i = 0; i < meshes.Length && i < default_materials.Length; i++)
                meshes[i].SetMaterial(0, default_materials[i]);
            return;
        }
        if (DBManager.skinTable.GetRecordById<SkinRecord>(skinId) is not { } skin || skin.SkinClass != skinClass)
            return;
        // Whatever names no cut is worn in the first.
        var link = ResourceWrapper.GetIngameSkinLinks(skinClass, skin.meshIndexList, skin.materialList).FirstOrDefault();
        Show(link is { meshIndex: var cut } && cut < meshes.Length ? cut : 0);
        if (skinClass == SkinClass.Masks)
            PutOnMask(skin);
        else if ((link?.material ?? ResourceWrapper.GetIngameMaterial(skinClass, skin.skinPrefab)) is { } material)
            foreach (var mesh in meshes)
                mesh.SetMaterial(0, material);
    }

    /// <param name="cut">Its place among the meshes; -1 for none.</param>
    private void Show(int cut)
    {
        for (var i = 0; i < meshes.Length; i++)
            meshes[i].Owner.SetActive(i == cut);
    }

    /// <summary>The body's own mask takes on the looks of the model, so that it moves with the face.</summary>
    private void PutOnMask(SkinRecord skin)
    {
        if (ResourceWrapper.GetMask(skin.skinPrefab)?.GetInChildren<MeshRenderer>(evenInactive: true) is not { } model)
            return;
        foreach (var mesh in meshes)
            (mesh.Part, mesh.Materials) = (model.Part, model.Materials);
    }
}
