using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Services;

/// <summary>Where the store that takes no money asks whether to buy.</summary>
public sealed class StoreWindow : FrontPanel
{
    public Label? titleText;
    public Label? priceText;

    /// <summary>Lets a developer see what becomes of a payment that fails.</summary>
    public SceneObject? failButton;

    [Inject] private readonly ILocaleService localeService = null!;

    private Action<PurchaseFailureReason?>? answer;

    /// <param name="product">What it shows.</param>
    /// <param name="answer">Called once: null for yes, else why nothing is sold.</param>
    public static void Ask(StoreProduct product, Action<PurchaseFailureReason?> answer)
    {
        var window = FrontLayer.Show<StoreWindow>("Ui/Front/StoreWindow");
        window.answer = answer;
        window.titleText.Write(window.localeService.GetProductName(product.Id, product.Title));
        window.priceText.Write(product.PriceString);
        window.failButton?.SetActive(!ApplicationSettings.Instance.production);
    }

    public void OnBuyClick() => Answer(null);

    public void OnCancelClick() => Answer(PurchaseFailureReason.UserCancelled);

    public void OnFailClick()
    {
        Answer(PurchaseFailureReason.PaymentDeclined);
        Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Notice(localeService, "ids_link_account_error_title", "ids_store_failed"));
    }

    public override void OnEscape() => OnCancelClick();

    protected override void OnDestroy()
    {
        // Nobody may wait for a window that is gone.
        if (!World.IsQuitting)
            Answer(PurchaseFailureReason.Unknown);
        base.OnDestroy();
    }

    private void Answer(PurchaseFailureReason? failure)
    {
        var asked = answer;
        answer = null;
        Close();
        asked?.Invoke(failure);
    }
}
