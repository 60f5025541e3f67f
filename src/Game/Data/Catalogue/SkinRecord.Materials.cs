using Sixfold.Engine;

namespace Sixfold.Game.Data;

public sealed partial class SkinRecord
{
    /// <summary>Empty unless <see cref="GlobalSkinContainer"/> is loaded.</summary>
    public SkinLinkData[] GetLobbySkinLinks => Links(name => GlobalSkinContainer.Instance?.GetLobbyMaterial(SkinClass, name));

    /// <inheritdoc cref="GetLobbySkinLinks"/>
    public SkinLinkData[] GetIngameSkinLinks => Links(name => GlobalSkinContainer.Instance?.GetIngameMaterial(SkinClass, name));

    private SkinLinkData[] Links(Func<string, Material?> find) =>
        MeshMaterials.Read(meshIndexList, materialList, find, (mesh, material) => new SkinLinkData(mesh, material));
}
