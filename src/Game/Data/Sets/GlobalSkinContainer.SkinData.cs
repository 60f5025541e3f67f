/*
 * Loads the clothes for one place by joining the names in the skin catalogue to a folder per slot,
 * then finds materials by name. Load fills all five arrays through LoadAll, which
 * GlobalSkinContainer also calls for the masks. Until Load has run, the arrays are empty and
 * lookups give null.
 */
using Sixfold.Engine;

namespace Sixfold.Game.Data;

public sealed partial class GlobalSkinContainer
{
    /// <summary>The clothes of the characters as one place, lobby or match, shows them.</summary>
    public sealed class SkinData
    {
        public Material[] glasses = [];
        public Material[] gloves = [];
        public Material[] pants = [];
        public Material[] tshirts = [];
        public SceneObject[] costumes = [];

        /// <summary>
        /// Each folder is named after its enum member, so renaming a member of SkinClass changes
        /// the path that is read.
        /// </summary>
        internal static SkinData Load(string root) => new()
        {
            glasses = LoadAll<Material>($"{root}/{SkinClass.Glasses}", SkinClass.Glasses),
            gloves = LoadAll<Material>($"{root}/{SkinClass.Gloves}", SkinClass.Gloves),
            pants = LoadAll<Material>($"{root}/{SkinClass.Pants}", SkinClass.Pants),
            tshirts = LoadAll<Material>($"{root}/{SkinClass.Tshirts}", SkinClass.Tshirts),
            costumes = LoadAll<SceneObject>($"{root}/{SkinClass.Costumes}", SkinClass.Costumes),
        };

        /// <summary>All that the catalogue names for a slot and that exists in the folder.</summary>
        internal static T[] LoadAll<T>(string folder, SkinClass slot) where T : EngineObject => DBManager.skinTable
            .Where(skin => skin.SkinClass == slot)
            .SelectMany(skin => skin.materialList.Split(';').Append(skin.skinPrefab))
            .Where(name => name.Length > 0)
            .Distinct()
            .Select(name => World.Current.Content.Load<T>($"{folder}/{name}"))
            .OfType<T>()
            .ToArray();

        internal Material? FindMaterial(SkinClass slot, string name)
        {
            // Costumes are scene objects and have no material array here, so they and masks fall
            // through to the empty one.
            var materials = slot switch
            {
                SkinClass.Glasses => glasses,
                SkinClass.Gloves => gloves,
                SkinClass.Pants => pants,
                SkinClass.Tshirts => tshirts,
                _ => [],
            };
            // Compares the asset's own name, case included, and gives null when none matches.
            return Array.Find(materials, material => material.Name == name);
        }
    }
}
