using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>The parts of a body that wear one kind of skin.</summary>
public sealed class CharacterSkin
{
    public SkinClass skinClass;

    /// <summary>Their first material is the skin's.</summary>
    public MeshRenderer[] meshes = [];

    /// <summary>Worn without a skin, by the place of the mesh.</summary>
    public Material[] default_materials = [];

    /// <summary>Glasses and masks are only there while they are worn.</summary>
    private bool IsOptional => skinClass is SkinClass.Glasses or SkinClass.Masks;

    /// <param name="skinId">0 takes it off. An unknown one, or one of another kind, changes nothing.</param>
    public void Init(int skinId)
    {
        if (IsOptional)
            foreach (var mesh in meshes)
                mesh.Owner.SetActive(skinId > 0);
        if (skinId <= 0)
        {
            for (var i = 0; i < meshes.Length && i < default_materials.Length; i++)
                meshes[i].SetMaterial(0, default_materials[i]);
            return;
        }
        if (DBManager.skinTable.GetRecordById<SkinRecord>(skinId) is not { } skin || skin.SkinClass != skinClass)
            return;
        if (skinClass == SkinClass.Masks)
            PutOnMask(skin);
        else if (World.Current.Content.Load<Material>(skin.IngamePrefabFullPath) is { } material)
            foreach (var mesh in meshes)
                mesh.SetMaterial(0, material);
    }

    /// <summary>The body's own mask takes on the looks of the model, so that it moves with the face.</summary>
    private void PutOnMask(SkinRecord skin)
    {
        if (World.Current.Content.Load<SceneObject>($"{SkinTable.MaskRootPath}/{skin.skinPrefab}")?.GetInChildren<MeshRenderer>(evenInactive: true) is not { } model)
            return;
        foreach (var mesh in meshes)
            (mesh.Part, mesh.Materials) = (model.Part, model.Materials);
    }
}
