using System.Collections;
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>Sells stronger bullets and armour, and counts what is left of them.</summary>
public sealed class BoosterTile : DIBehaviour
{
    private const float SecondsBetweenLooks = 0.5f;

    /// <summary>Shown while the player has any of both.</summary>
    public SceneObject? premiumBulletsPanel;

    /// <summary>Shown while he has none.</summary>
    public SceneObject? offer;

    public Label? premiumBulletsPriceField, premiumBulletsCountField, doubleArmorTimeLeftField;
    public Image? premiumBulletsIcon, doubleArmorIcon;
    public Color premiumBulletsNormalColor, premiumBulletsDisabledColor;

    [Inject] private readonly ILocaleService locale_service = null!;
    [Inject] private readonly IStoreService store_service = null!;
    [Inject] private readonly IapProductsSettings products_data = null!;

    private bool IsSold => store_service.GetProductInfo(products_data.doubleArmor.ProductID).Available;

    public void OnPremiumBulletsButtonClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (IsSold)
            Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.PremiumBulletsDialog));
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.OnIAPInitializedResult, (_, _) => ShowPrice());
        Subscribe(NotificationType.LanguageChanged, (_, _) => ShowPrice());
        ShowPrice();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        StartRoutine(Count());
    }

    private void ShowPrice() => premiumBulletsPriceField.Write(
        IsSold ? store_service.GetProductInfo(products_data.doubleArmor.ProductID).PriceString : locale_service.GetString("ids_not_available"));

    private IEnumerator Count()
    {
        while (true)
        {
            ShowWhatIsLeft();
            yield return Wait.Seconds(SecondsBetweenLooks);
        }
    }

    private void ShowWhatIsLeft()
    {
        var user = UserDBManager.user.Current;
        var isArmoured = user.GetDoubleArmorTimeLeft(out var hours, out var minutes, out var seconds);
        var shots = user.DoubleDamageShots;
        premiumBulletsPanel.SafeSetActive(isArmoured || shots > 0);
        offer.SafeSetActive(!isArmoured && shots == 0);
        premiumBulletsCountField.Write(shots.ToString(CultureInfo.InvariantCulture));
        doubleArmorTimeLeftField.Write(hours > 0 ? Format("ids_time_count2", hours, minutes) : Format("ids_time_count", minutes, seconds));
        Tint(shots > 0, premiumBulletsIcon, premiumBulletsCountField);
        Tint(isArmoured, doubleArmorIcon, doubleArmorTimeLeftField);
    }

    private void Tint(bool isThere, params ReadOnlySpan<Graphic?> parts)
    {
        foreach (var part in parts)
            part?.Color = isThere ? premiumBulletsNormalColor : premiumBulletsDisabledColor;
    }

    private string Format(string id, int large, int small) => string.Format(CultureInfo.InvariantCulture, locale_service.GetString(id), large, small);
}
