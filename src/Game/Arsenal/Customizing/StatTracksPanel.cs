using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>Sells the counters of kills that can be fitted to an inspected weapon.</summary>
public sealed class StatTracksPanel : DIBehaviour
{
    [Inject] private readonly ILocaleService localeService = null!;

    /// <param name="currentWeaponItemId">The item of any level of the weapon.</param>
    public void Open(int currentWeaponItemId) =>
        Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Notice(localeService, "ids_arsenal", "ids_coming_soon_note"));

    public void Close() { }
}
