using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

public sealed class SkinTable(bool loadFromDisk, bool checkRecordsHash)
    : CatalogueTable<SkinRecord>("Skins", loadFromDisk, checkRecordsHash)
{
    public const string SkinRootPath = "Skins";
    public const string LobbySkinRootPath = "Skins/Lobby";
    public const string IngameSkinRootPath = "Skins/InGame";
    public const string SkinIconsPath = "Textures/Skins";
    public const string SkinGlowIconsPath = "Textures/Skins/SkinsGlow";
    public const string MaskRootPath = "Skins/Masks";

    /// <summary>Without hidden ones.</summary>
    public SkinRecord[] GetRecordsByClass(SkinClass skinClass) =>
        this.Where(skin => skin.SkinClass == skinClass && skin.item is { isHidden: false }).ToArray();

    /// <summary>Null when no skin of this class is visible.</summary>
    public SkinRecord? GetRandomSkinByClass(SkinClass skin)
    {
        var visible = GetRecordsByClass(skin);
        return visible.Length > 0 ? visible[URandom.core.Range(0, visible.Length)] : null;
    }

    /// <summary>0 when no mask is visible.</summary>
    public int GetRandomIdMaskForBot() => GetRandomSkinByClass(SkinClass.Masks)?.id ?? 0;

    /// <summary>Null when the slot begins empty.</summary>
    public SkinRecord? GetDefaultSkinByClass(SkinClass skinClass) =>
        this.FirstOrDefault(skin => skin.isDefault && skin.SkinClass == skinClass);

    /// <summary>The skins of a class that a rank unlocks, hidden ones included; null for rank 0 and below.</summary>
    public List<SkinRecord>? GetRecordsForRankByClass(int rank, SkinClass skinClass) => rank <= 0
        ? null
        : this.Where(skin => skin.item?.requiredRank == rank && skin.SkinClass == skinClass).ToList();

    protected override int ItemIdOf(SkinRecord record) => record.idItem;
}
