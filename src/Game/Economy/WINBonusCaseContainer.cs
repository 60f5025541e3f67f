using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>Shows the case that a won match brought.</summary>
public sealed class WINBonusCaseContainer : DIBehaviour
{
    public Label? caseName;
    public Image? caseIcon;

    [Inject] private readonly ILocaleService localeService = null!;

    /// <param name="caseId">Its record; an unknown one shows nothing.</param>
    public void Init(int caseId)
    {
        App.Inject(this);
        UISoundType.DropCaseFromReward.Play();
        if (DBManager.chestTable.GetRecordById<ChestRecord>(caseId)?.item is not { } item)
            return;
        caseName.Write(localeService.GetItemName(item));
        caseIcon?.Sprite = ItemPictures.Icon(item);
    }
}
