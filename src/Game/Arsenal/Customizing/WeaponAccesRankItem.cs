using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>The accessories that one rank opens.</summary>
public sealed class WeaponAccesRankItem : DIBehaviour
{
    public Label? rankName;
    public Image? rankIcon;

    /// <summary>Of the rank's name, for a player who has the rank and for one who hasn't.</summary>
    public Color goodColor = Color.White, badColor = Color.White;

    public WeaponAccesItem? itemPrefab;
    public SceneObject? container;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IPlayerDataService _playerDataService = null!;

    /// <summary>Set by the panel.</summary>
    public Action<WeaponAccesItem>? OnClickItem { get; set; }

    /// <param name="rank">What opens them.</param>
    /// <param name="records">Accessories; those of another type are left out.</param>
    /// <param name="type">Their type.</param>
    /// <param name="inspectWeaponId">The weapon that they are for.</param>
    public void Init(int rank, List<WeaponAccessoriesRecord> records, WeaponAccessoriesType type, int inspectWeaponId)
    {
        App.Inject(this);
        var shown = records.Where(record => record.typeIndex == (int)type).ToArray();
        var isOpen = _playerDataService.Rank >= rank || Array.TrueForAll(shown, static record => UserDBManager.userInventory.HasItem(record.idItem));
        RankHeader.Show(rankIcon, rankName, rank, isOpen, goodColor, badColor, localeService);
        if (container is null || itemPrefab is null)
            return;
        container.Transform.DestroyChildren();
        var worn = Equipment.AccessoryOn(inspectWeaponId, type);
        foreach (var record in shown)
        {
            var tile = itemPrefab.Copy(container.Transform);
            tile.OnClickAction = chosen => OnClickItem?.Invoke(chosen);
            tile.Owner.Name = record.accessoriesObject;
            tile.Init(inspectWeaponId, record.id, worn == record.id, localeService, null);
        }
    }
}
