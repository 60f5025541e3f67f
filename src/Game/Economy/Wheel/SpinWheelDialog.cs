using System.Collections;
using System.Globalization;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>
/// The wheel of fortune. The result is booked together with the price as the wheel begins to turn, and the turning only shows it. So leaving
/// in between changes nothing.
/// </summary>
public sealed class SpinWheelDialog : BaseViewController
{
    private const float WinLightSeconds = 1.6f;

    public SpinWheel? wheel;

    /// <summary>Takes all input while the wheel turns.</summary>
    public SceneObject? blocker;

    public BetController? betGroup;

    /// <summary>Where coins fly between.</summary>
    public Transform? wheelPosition, moneyPosition;

    /// <summary>One coin, and the amount that rises beside them.</summary>
    public SceneObject? flyResourceObject, flyText;

    public Color flyTextColor;

    /// <summary>Flares up behind the wheel when it brings something.</summary>
    public Image? winLight;

    /// <summary>In the middle of the wheel, and what it says in the end.</summary>
    public Label? resultText;

    [Inject] private readonly IPlayerDataService playerDataService = null!;

    private readonly CoinFlight coins = new();

    private static SpinWheelBetData Bets => SpinWheelBetData.Instance;

    private int Balance => UserDBManager.user.GetResourceCountByType(Bets.betType);

    public override void InitWithData(object? data)
    {
        base.InitWithData(data);
        // A wheel of rewards has neither a list of them nor a price yet.
        var isBetting = data is not (SectorPrizeType.Pack or (int)SectorPrizeType.Pack);
        betGroup?.Owner.SetActive(isBetting);
        blocker?.SetActive(false);
        if (!isBetting)
            return;
        betGroup?.SetAllMoney(Bets.betType, Balance);
        betGroup?.SetCurrentBet(0);
        betGroup?.SetSpinCost(Bets.spinCostType, Bets.spinCost);
        wheel?.Init(Bets.bets);
    }

    public override void OnShroudClicked() { }

    public override void OnEscape()
    {
        if (blocker is not { IsActive: true })
            OnClose();
    }

    public void StartSpin()
    {
        if (wheel is null || betGroup is null || wheel.IsSpinning)
            return;
        var (bet, place, gain) = (betGroup.CurrentBet, wheel.Draw(), 0);
        new Purchase(Bets.spinCostType, Bets.spinCost, () => this.Exists() && !wheel.IsSpinning && bet > 0 && bet <= Balance, () => gain = Settle(Bets.bets[place], bet))
            .Start(playerDataService, () => StartRoutine(Turn(place, gain)));
    }

    public void OnClose()
    {
        UISoundType.DefaultButtonClick.Play();
        Dispatch(NotificationType.ShowAllWidgets);
        CloseItself();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        // The money above would tell the outcome before the wheel does.
        Dispatch(NotificationType.HideAllWidgets);
        GiveWayToParty(OnClose);
    }

    protected override void OnDisable()
    {
        coins.Clear();
        base.OnDisable();
    }

    /// <summary>Books a spin. When price and bet are in the same currency, the player may have less left to lose than was bet.</summary>
    /// <returns>What the player has won; below 0 what was lost.</returns>
    private int Settle(SectorBetData sector, int bet)
    {
        var gain = Math.Max(sector.WinOf(bet) - bet, -Balance);
        if (gain > 0)
            playerDataService.AddCurrency(Bets.betType, gain);
        else
            playerDataService.RemoveCurrency(Bets.betType, -gain);
        return gain;
    }

    private IEnumerator Turn(int place, int gain)
    {
        blocker?.SetActive(true);
        UISoundType.WheelStartSound.Play();
        resultText.Write("");
        betGroup!.SetAllMoney(Bets.betType, Balance - gain);
        yield return wheel!.Spin(place);
        Tell(Bets.bets[place], gain);
        blocker?.SetActive(false);
    }

    private void Tell(SectorBetData sector, int gain)
    {
        resultText.Write(string.Create(CultureInfo.InvariantCulture, $"{sector.multiple}x"));
        if (resultText is not null)
        {
            resultText.Transform.LocalScale = new Vector3(0.4f);
            resultText.Transform.TweenScale(1, 0.35f, Ease.OutBack);
        }
        if (gain > 0 && winLight is { Color: var dim })
        {
            winLight.Color = dim.WithAlpha(1);
            winLight.TweenColor(dim, WinLightSeconds);
        }
        if (gain != 0)
        {
            (gain > 0 ? UISoundType.WheelWinSound : UISoundType.WheelLoseSound).Play();
            Fly(gain);
        }
        betGroup!.SetAllMoney(Bets.betType, Balance);
        betGroup.SetCurrentBet(Math.Min(Balance, betGroup.CurrentBet));
    }

    /// <summary>Lets coins fly from the wheel to the player's money after a win, and the other way after a loss.</summary>
    private void Fly(int gain)
    {
        if (wheelPosition is null || moneyPosition is null || flyResourceObject is null || flyText is null)
            return;
        var (from, to) = gain > 0 ? (wheelPosition, moneyPosition) : (moneyPosition, wheelPosition);
        StartRoutine(coins.Fly(flyResourceObject, Transform, from.Position, to.Position, Math.Abs(gain)));
        var amount = flyText.Copy(Transform);
        amount.Transform.Position = moneyPosition.Position;
        amount.Get<FlyItemsCount>()?.Init(gain.ToString("+0;-0", CultureInfo.InvariantCulture), gain > 0 ? ResourcesConfigs.Instance.GetColorByType(Bets.betType) : flyTextColor);
    }
}
