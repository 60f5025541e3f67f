using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>The paints of a weapon that one rank opens.</summary>
public sealed class WeaponSkinRankItem : Component
{
    public SceneObject? container;
    public WeaponSkinItem? itemPrefab;
    public Label? rankName;
    public Image? rankIcon;

    /// <inheritdoc cref="WeaponAccesRankItem.goodColor"/>
    public Color goodColor = Color.White, badColor = Color.White;

    [Inject] private readonly IPlayerDataService playerDataService = null!;
    [Inject] private readonly ILocaleService localeService = null!;

    /// <summary>Set by the panel, before <see cref="Init"/>.</summary>
    public Action<WeaponSkinItem>? ClickCallback { get; set; }

    public void Init(int rank, int[] skinIDs)
    {
        App.Inject(this);
        // A player who has won all paints of the rank in cases may use them without it.
        var isOpen = playerDataService.Rank >= rank
            || skinIDs.All(static id => DBManager.weaponSkinsTable.GetRecordById<WeaponSkinRecord>(id) is not { } skin || UserDBManager.userInventory.HasItem(skin.itemId));
        RankHeader.Show(rankIcon, rankName, rank, isOpen, goodColor, badColor, localeService);
        if (container is null || itemPrefab is null)
            return;
        foreach (var skin in skinIDs.Where(static id => id > 0))
        {
            var tile = itemPrefab.Copy(container.Transform);
            tile.ClickCallback = ClickCallback;
            tile.Init(skin);
        }
    }
}
