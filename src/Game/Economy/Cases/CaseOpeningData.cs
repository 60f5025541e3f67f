using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>What <see cref="CaseOpeningDialog"/> is opened with. A caller may also send the case's id alone.</summary>
/// <param name="CaseId">Of the case's record.</param>
public sealed record CaseOpeningData(int CaseId)
{
    /// <summary>It can be unlocked; else it is only looked into.</summary>
    public bool ShowsUnlock { get; init; } = true;

    /// <summary>The case opens by itself, because it was earned.</summary>
    public bool OpensAtOnce { get; init; }

    public bool IsFromSeason { get; init; }

    /// <summary>Shown for money in place of the case's own number; -1 for that.</summary>
    public int ShownCount { get; init; } = -1;

    /// <summary>What was drawn and given when the case was earned. Without it, one that opens at once is drawn as it opens.</summary>
    public CaseDrop? Drop { get; init; }

    /// <summary>A case that the season gives. Settle what it brings in the step that marks the reward as taken.</summary>
    public static CaseOpeningData OfSeason(CaseDrop drop) => new(drop.CaseId) { ShowsUnlock = false, OpensAtOnce = true, IsFromSeason = true, Drop = drop };

    /// <summary>A case that the season will give, to look into.</summary>
    public static CaseOpeningData PreviewOfSeason(int caseId, int count) => new(caseId) { ShowsUnlock = false, IsFromSeason = true, ShownCount = count };

    public static CaseOpeningData? Read(object? data) => data switch
    {
        int id => new CaseOpeningData(id),
        object[] and [int id, bool showsUnlock, ..] values => new CaseOpeningData(id)
        {
            ShowsUnlock = showsUnlock,
            OpensAtOnce = values.ElementAtOrDefault(2) is true,
            IsFromSeason = values.ElementAtOrDefault(3) is true,
            ShownCount = values.ElementAtOrDefault(4) as int? ?? -1,
            Drop = values.ElementAtOrDefault(5) as CaseDrop,
        },
        _ => null,
    };

    public object[] Write() => [CaseId, ShowsUnlock, OpensAtOnce, IsFromSeason, ShownCount, Drop!];

    /// <summary>Opens the dialog in place of all that is seen. It brings that back when it closes.</summary>
    /// <param name="hidesDialogs">Also dialogs, as one that it is opened from.</param>
    public void Show(bool hidesDialogs = false)
    {
        if (hidesDialogs)
            App.Instance.Dispatch(NotificationType.HideAllDialogs);
        App.Instance.Dispatch(NotificationType.HideAllScreens);
        App.Instance.Dispatch(NotificationType.HideAllWidgets);
        App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.CaseOpeningDialog, ViewCreationOptions.NoShroud, Write()));
    }
}
