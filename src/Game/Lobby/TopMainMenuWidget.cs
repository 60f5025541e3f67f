using System.Collections;
using System.Globalization;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>The player's currencies. Earned money flies into their counters, even if it was earned while they weren't shown.</summary>
public sealed class TopMainMenuWidget : BaseViewController
{
    private const float CountSeconds = 1;
    private const float SecondsToPendingFlights = 0.5f;

    /// <summary>Of a line of amounts, in reference pixels.</summary>
    private const float AmountHeight = 90;

    public Label? coinsText, goldText, keysText;

    /// <summary>One flying coin of each currency.</summary>
    public SceneObject? _softSprite, _hardSprite, _keySprite;

    /// <summary>Signs of the counters, at which the coins arrive.</summary>
    public Transform? _softIco, _hardIco, _keysIco;

    /// <summary>The bubble that explains a currency.</summary>
    public SceneObject? popupPrefab;

    /// <summary>The amount that rises beside the coins.</summary>
    public SceneObject? flyText;

    public Transform? _defaultStartPosition;

    [Inject] private readonly IPlayerDataService _playerDataService = null!;
    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly GameSettings gameSettings = null!;

    private readonly CoinFlight flight = new();
    private Counter[] counters = [];
    private PopupController? currentPopup;

    public void OnAddSoftCurrencyClick() => OpenShop(MoneyType.SoftCurrency);

    public void OnAddHardCurrencyClick() => OpenShop(MoneyType.HardCurrency);

    public void OnAddKeysCurrencyClick() => OpenShop(MoneyType.KeysCurrency);

    /// <param name="moneyType">A <see cref="MoneyType"/>.</param>
    public void OnShowInfo(int moneyType) => ShowHideAbilityInfo(moneyType, PivotPosition.TopRight);

    /// <inheritdoc cref="OnShowInfo"/>
    public void ShowHideAbilityInfo(int moneyTypeIndex, PivotPosition pivotPosition)
    {
        if (currentPopup.Exists() || !popupPrefab.Exists() || Array.Find(counters, counter => (int)counter.Type == moneyTypeIndex) is not { } asked)
            return;
        currentPopup = popupPrefab.Copy(asked.Icon).Get<PopupController>();
        if (currentPopup is null)
            return;
        currentPopup.Transform.MoveToFront();
        currentPopup.Init(localeService.GetString(asked.InfoId), ResourcesConfigs.Instance.GetIconByType(asked.Type), pivotPosition, true);
        currentPopup.Show();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        counters =
        [
            new(MoneyType.SoftCurrency, coinsText, _softSprite, _softIco, "ids_cash_info", () => _playerDataService.SoftCurrency, () => gameSettings.flySoftCount),
            new(MoneyType.HardCurrency, goldText, _hardSprite, _hardIco, "ids_gold_info", () => _playerDataService.HardCurrency, () => gameSettings.flyHardCount),
            new(MoneyType.KeysCurrency, keysText, _keySprite, _keysIco, "ids_keys_info", () => _playerDataService.KeysCurrency, () => gameSettings.flyKeysCount),
        ];
        foreach (var counter in counters)
        {
            if (counter.Text.Exists())
                counter.Text.Color = ResourcesConfigs.Instance.GetColorByType(counter.Type);
            counter.Write(counter.Balance);
        }
        _playerDataService.playerDataBinding += UpdateValue;
        Subscribe(NotificationType.StartFlySoftCurrencies, (_, data) => Fly(MoneyType.SoftCurrency, data));
        Subscribe(NotificationType.StartFlyHardCurrencies, (_, data) => Fly(MoneyType.HardCurrency, data));
        Subscribe(NotificationType.StartFlyKeysCurrencies, (_, data) => Fly(MoneyType.KeysCurrency, data));
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        StartRoutine(FlyPending());
    }

    protected override void OnDisable()
    {
        flight.Clear();
        base.OnDisable();
    }

    protected override void OnDestroy()
    {
        if (_playerDataService is not null)
            _playerDataService.playerDataBinding -= UpdateValue;
        base.OnDestroy();
    }

    private void UpdateValue()
    {
        foreach (var counter in counters)
            if (counter.Balance is var balance && balance != counter.Target)
                counter.CountTo(this, balance, CountSeconds, balance > counter.Shown ? CountSeconds : 0);
    }

    /// <summary>What was earned while no bar was shown.</summary>
    private IEnumerator FlyPending()
    {
        yield return Wait.Seconds(SecondsToPendingFlights);
        // What greets the player after a match covers the counters.
        while (_dialogsService.IsAnyOpen(static view => view.ViewName is ViewName.TeamLobbyScreen or ViewName.ChangeNameDialog or ViewName.OfferDialog))
            yield return null;
        var (soft, hard, keys) = (gameSettings.flySoftCount, gameSettings.flyHardCount, gameSettings.flyKeysCount);
        gameSettings.flySoftCount = gameSettings.flyHardCount = gameSettings.flyKeysCount = 0;
        int[] pending = [soft, hard, keys];
        for (var i = 0; i < counters.Length; i++)
            if (pending[i] > 0)
                Fly(counters[i], null, pending[i]);
        if (gameSettings.flyItemId <= 0)
            yield break;
        var item = new object[] { gameSettings.flyItemId, gameSettings.flyItemCount };
        gameSettings.flyItemId = gameSettings.flyItemCount = 0;
        Dispatch(NotificationType.StartFlyItem, new NotificationParams(item));
    }

    private void Fly(MoneyType type, NotificationParams? data)
    {
        if (data?.GetData is FlyResourcesVO grant && Array.Find(counters, counter => counter.Type == type) is { } counter)
            Fly(counter, grant.StartPosition, grant.Count);
    }

    private void Fly(Counter counter, Transform? start, int count)
    {
        var from = start.Exists() ? start : _defaultStartPosition ?? Transform;
        counter.CountTo(this, counter.Balance, CoinFlight.ArrivalSeconds(count), CoinFlight.FirstArrival);
        if (counter.Coin.Exists() && counter.Icon.Exists())
            StartRoutine(flight.Fly(counter.Coin, FlyItemsContainer.Instance ?? Transform, from.Position, counter.Icon.Position, count));
        if (!flyText.Exists())
            return;
        var amount = flyText.Copy(FlyItemsContainer.Instance ?? Transform);
        amount.SetActive(true);
        // Each currency in a line of its own: several are often given at once.
        var line = new Vector3(0, -AmountHeight * Array.IndexOf(counters, counter), 0);
        amount.Transform.Position = (_defaultStartPosition ?? Transform).Position + line + new Vector3(URandom.visual.insideUnitCircle * CoinFlight.BurstRadius / 2.5f, 0);
        amount.Get<FlyItemsCount>()?.Init(string.Create(CultureInfo.InvariantCulture, $"+{count}"), ResourcesConfigs.Instance.GetColorByType(counter.Type));
    }

    private void OpenShop(MoneyType type)
    {
        UISoundType.DefaultButtonClick.Play();
        Dispatch(NotificationType.ChangeTabOnMenuWidget, new NotificationParams(new object[] { (int)ViewName.ShopScreen, (int)type }));
    }

    /// <summary>One currency's number, which trails behind the balance while it counts.</summary>
    private sealed record Counter(MoneyType Type, Label? Text, SceneObject? Coin, Transform? Icon, string InfoId, Func<int> Owned, Func<int> Flying)
    {
        private Tween? counting;

        /// <summary>Without what is still to fly in. Some of that may have been spent already.</summary>
        public int Balance => Math.Max(0, Owned() - Flying());

        public int Shown { get; private set; }

        /// <summary>What it counts to.</summary>
        public int Target { get; private set; }

        public void Write(int value)
        {
            Shown = Target = value;
            Text.Write(value.ToString(CultureInfo.InvariantCulture));
        }

        public void CountTo(EngineObject owner, int balance, float seconds, float delay)
        {
            counting?.Stop();
            Target = balance;
            // Whole numbers and not floats are counted, which would miss the last coins of a rich player.
            var from = Shown;
            counting = Tween.Value(owner, 0, 1, seconds, part =>
            {
                Shown = part >= 1 ? balance : from + (int)((balance - (double)from) * part);
                Text.Write(Shown.ToString(CultureInfo.InvariantCulture));
            }, delay: delay);
        }
    }
}
