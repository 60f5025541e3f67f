using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>The case that a won match brought. A click leads to it.</summary>
public sealed class WINCaseMiniItem : DIBehaviour
{
    public Label? caseName;
    public Image? caseIcon;

    /// <summary>Takes the colour of the case's rarity.</summary>
    public Image? light;

    [Inject] private readonly ILocaleService localeService = null!;

    private ChestRecord? chestRecord;

    /// <param name="caseId">Of the case's record.</param>
    public void Init(int caseId)
    {
        App.Inject(this);
        UISoundType.DropCaseFromReward.Play();
        chestRecord = DBManager.chestTable.GetRecordById<ChestRecord>(caseId);
        if (chestRecord?.item is not { } item)
            return;
        caseName.Write(localeService.GetItemName(item));
        caseIcon?.Sprite = World.Content.Load<Sprite>(chestRecord.chestIcon);
        light?.Color = RarityColors.Instance.GetColorByType(item.ItemRarity) with { A = light.Color.A };
    }

    public void OnClick()
    {
        if (chestRecord is not { id: var id })
            return;
        UISoundType.DefaultButtonClick.Play();
        new CaseOpeningData(id).Show();
    }
}
