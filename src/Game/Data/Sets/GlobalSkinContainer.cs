using System.Collections;
using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>Every material, costume and mask of the characters, held in memory while the player's option asks for it.</summary>
public sealed partial class GlobalSkinContainer : DataAsset
{
    private static readonly HeldDataSet<GlobalSkinContainer> instance = new("Settings/DataSets/GlobalSkinsContainer");

    [NotAuthored] public SkinData ingame_skins = new();
    [NotAuthored] public SkinData lobby_skins = new();
    [NotAuthored] public SceneObject[] masks = [];

    /// <summary>Null until it is preloaded.</summary>
    public static GlobalSkinContainer? Instance => instance.Asset;

    public static IEnumerator PreloadContainer() => instance.Preload();

    public static void Flush() => instance.Flush();

    /// <summary>Null for masks and costumes, which are no materials.</summary>
    public Material? GetIngameMaterial(SkinClass skin_class, string skin_name) => ingame_skins.FindMaterial(skin_class, skin_name);

    /// <inheritdoc cref="GetIngameMaterial"/>
    public Material? GetLobbyMaterial(SkinClass skin_class, string skin_name) => lobby_skins.FindMaterial(skin_class, skin_name);

    public SceneObject? GetIngameCostume(string costume_name) => Array.Find(ingame_skins.costumes, costume => costume.Name == costume_name);

    public SceneObject? GetLobbyCostume(string costume_name) => Array.Find(lobby_skins.costumes, costume => costume.Name == costume_name);

    public SceneObject? GetMask(string mask_name) => Array.Find(masks, mask => mask.Name == mask_name);

    // What belongs in it is what the catalogue names, so the two can't drift apart.
    protected override void OnLoaded()
    {
        ingame_skins = SkinData.Load(SkinTable.IngameSkinRootPath);
        lobby_skins = SkinData.Load(SkinTable.LobbySkinRootPath);
        masks = SkinData.LoadAll<SceneObject>(SkinTable.MaskRootPath, SkinClass.Masks);
    }
}
