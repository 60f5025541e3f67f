using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>A key for watching an advertisement.</summary>
public sealed class KeysADItem : DIBehaviour
{
    private const float SecondsBetweenLooks = 1;

    public Label? buttonText;
    public Button? getButton;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IAdvertisementService advertisementService = null!;
    [Inject] private readonly IPlayerDataService playerDataService = null!;

    private bool IsReady => advertisementService.IsVideoAdReady(AdvertisementType.Keys1);

    public void OnClick()
    {
        if (!IsReady)
            return;
        UISoundType.DefaultButtonClick.Play();
        advertisementService.ShowVideoAd(AdvertisementType.Keys1, null, OnAdFinished);
    }

    /// <summary>Begins anew whenever the card is seen again.</summary>
    protected override void OnEnable() => StartRoutine(CheckAd());

    private void OnAdFinished(AdvertisementType type, AdvertisementResult result)
    {
        if (type != AdvertisementType.Keys1 || result != AdvertisementResult.FINISHED)
            return;
        playerDataService.AddCurrency(MoneyType.KeysCurrency, 1);
        MoneyFlight.Start(MoneyType.KeysCurrency, 1, this.Exists() ? Transform : null);
    }

    private IEnumerator CheckAd()
    {
        while (true)
        {
            getButton?.Interactable = IsReady;
            buttonText.Write(localeService.GetString(IsReady ? "ids_watch_ad" : "ids_try_later"));
            yield return Wait.RealSeconds(SecondsBetweenLooks);
        }
    }
}
