using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>
/// Finds by name what fighters wear and hold: among all that is kept in memory while the player's option asks for that, else by its path.
/// What doesn't exist is null, or an empty list.
/// </summary>
public static class ResourceWrapper
{
    public static string LobbyPrefabFullPath(SkinClass skinClass, string name) => $"{SkinTable.LobbySkinRootPath}/{skinClass}/{name}";

    public static string IngamePrefabFullPath(SkinClass skinClass, string name) => $"{SkinTable.IngameSkinRootPath}/{skinClass}/{name}";

    public static string MaskFullPath(string name) => $"{SkinTable.MaskRootPath}/{name}";

    /// <param name="name">The catalogue's, of the weapon's model. Letter case doesn't matter.</param>
    public static SceneObject? GetItemByName(string name) =>
        GlobalItemContainer.Instance is { } kept ? kept.GetItemByName(name) : ItemTemplates.Find(name);

    public static Material? GetIngameMaterial(SkinClass skinClass, string name) =>
        GlobalSkinContainer.Instance is { } kept ? kept.GetIngameMaterial(skinClass, name) : Load<Material>(IngamePrefabFullPath(skinClass, name));

    public static Material? GetLobbyMaterial(SkinClass skinClass, string name) =>
        GlobalSkinContainer.Instance is { } kept ? kept.GetLobbyMaterial(skinClass, name) : Load<Material>(LobbyPrefabFullPath(skinClass, name));

    public static CharacterSkinView? GetIngameCostume(string name) => GlobalSkinContainer.Instance is { } kept
        ? kept.GetIngameCostume(name)?.Get<CharacterSkinView>()
        : Load<CharacterSkinView>(IngamePrefabFullPath(SkinClass.Costumes, name));

    public static CharacterSkinView? GetLobbyCostume(string name) => GlobalSkinContainer.Instance is { } kept
        ? kept.GetLobbyCostume(name)?.Get<CharacterSkinView>()
        : Load<CharacterSkinView>(LobbyPrefabFullPath(SkinClass.Costumes, name));

    public static SceneObject? GetMask(string name) =>
        GlobalSkinContainer.Instance is { } kept ? kept.GetMask(name) : Load<SceneObject>(MaskFullPath(name));

    /// <summary>Which mesh a skin puts which material on.</summary>
    /// <param name="skinClass">Of the skin.</param>
    /// <param name="meshIndexList">Divided by semicolons, as the catalogue has it.</param>
    /// <param name="materialList">The same, place by place.</param>
    public static SkinLinkData[] GetIngameSkinLinks(SkinClass skinClass, string meshIndexList, string materialList) =>
        MeshMaterials.Read(meshIndexList, materialList, name => GetIngameMaterial(skinClass, name), static (mesh, material) => new SkinLinkData(mesh, material));

    /// <inheritdoc cref="GetIngameSkinLinks"/>
    public static SkinLinkData[] GetLobbySkinLinks(SkinClass skinClass, string meshIndexList, string materialList) =>
        MeshMaterials.Read(meshIndexList, materialList, name => GetLobbyMaterial(skinClass, name), static (mesh, material) => new SkinLinkData(mesh, material));

    private static T? Load<T>(string path) where T : EngineObject => World.Current.Content.Load<T>(path);
}
