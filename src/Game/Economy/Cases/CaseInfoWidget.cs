using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>A list of what a case may hold, with the chance of each.</summary>
public sealed class CaseInfoWidget : DIBehaviour
{
    public SceneObject? rowContainer;
    public CaseInfoWidgetRow? rowPrefab;
    public Label? titleText;

    [Inject] private readonly ILocaleService localeService = null!;

    public void Init(ChestRecord box, List<ChestItem> entries)
    {
        App.Inject(this);
        rowContainer?.Transform.DestroyChildren();
        titleText.Write(box.item is { } own ? localeService.GetItemName(own) : "");
        if (rowContainer is null || rowPrefab is null)
            return;
        var total = entries.Sum(static entry => entry.dropChance);
        foreach (var entry in entries)
        {
            if (DBManager.itemTable.GetRecordById<ItemRecord>(entry.itemId) is not { } item)
                continue;
            var row = rowPrefab.Copy(rowContainer.Transform);
            row.Owner.SetActive(true);
            row.Init(RewardPacks.NameOf(item, localeService), entry.dropChance / total * 100, item.ItemRarity);
        }
    }

    public void OnButtonCloseClicked() => Owner.SetActive(false);
}
