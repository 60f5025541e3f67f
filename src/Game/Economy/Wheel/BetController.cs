/*
 * Keeps the chosen bet beside the sum it is taken from, and shows both. Clicks work out a new bet
 * and pass it through Change to SetCurrentBet, which takes it as given; the limits are kept by
 * RefreshButtons, which disables what would exceed the money. It must therefore run after each
 * change of either number.
 */
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>Where the player chooses how much to bet.</summary>
public sealed class BetController : DIBehaviour
{
    public Label? totalAmountText, currentBetAmountText, spinCostText;
    public Image? amountIcon, betIcon, spinCostIcon;
    public Button? spinButton, Percent10Button, Percent25Button, Percent50Button, x2Button, amount100Button, amount500Button, amount2000Button, amount10000Button;

    private int totalMoney;

    public int CurrentBet { get; private set; }

    /// <summary>
    /// Leaves the bet as it is. When the money has shrunk, the caller has to lower the bet with
    /// SetCurrentBet.
    /// </summary>
    public void SetAllMoney(MoneyType type, int allMoney)
    {
        totalMoney = allMoney;
        Show(totalAmountText, amountIcon, type, allMoney);
        betIcon?.Sprite = ResourcesConfigs.Instance.GetPictureByType(type);
        currentBetAmountText?.Color = ResourcesConfigs.Instance.GetColorByType(type);
        RefreshButtons();
    }

    public void SetSpinCost(MoneyType type, int cost) => Show(spinCostText, spinCostIcon, type, cost);

    public void SetCurrentBet(int bet)
    {
        CurrentBet = bet;
        currentBetAmountText.Write(bet.ToString(CultureInfo.InvariantCulture));
        RefreshButtons();
    }

    /// <param name="percentage">Of all that the player has.</param>
    public void OnClickPercetage(int percentage) => Change(CurrentBet + StepOf(percentage));

    public void OnClickAmount(int amount) => Change(CurrentBet + amount);

    public void OnClickDouble() => Change(CurrentBet * 2);

    public void OnMaxClick() => Change(totalMoney);

    public void OnResetClick() => Change(0);

    private static void Show(Label? text, Image? icon, MoneyType type, int count)
    {
        text.Write(count.ToString(CultureInfo.InvariantCulture));
        text?.Color = ResourcesConfigs.Instance.GetColorByType(type);
        icon?.Sprite = ResourcesConfigs.Instance.GetPictureByType(type);
    }

    private static void Enable(Button? button, bool isUsable) => button?.Interactable = isUsable;

    /// <summary>
    /// A share of all the money, not of what is left beside the bet. Halves go to the even
    /// neighbour: 25 percent of 250 is 62.5 and gives 62, of 150 it is 37.5 and gives 38.
    /// </summary>
    private int StepOf(int percentage) => (int)Math.Round(totalMoney / 100m * percentage, MidpointRounding.ToEven);

    /// <summary>
    /// With 1000 in all and 600 bet, 400 more fits and 500 doesn't.
    /// </summary>
    private bool CanAdd(int amount) => totalMoney - CurrentBet >= amount;

    private void Change(int bet)
    {
        UISoundType.DefaultButtonClick.Play();
        SetCurrentBet(bet);
    }

    private void RefreshButtons()
    {
        // Without money the step is 0, which CanAdd would accept at a bet of 0, hence the extra
        // condition.
        Enable(Percent10Button, totalMoney > 0 && CanAdd(StepOf(10)));
        Enable(Percent25Button, totalMoney > 0 && CanAdd(StepOf(25)));
        Enable(Percent50Button, totalMoney > 0 && CanAdd(StepOf(50)));
        // Doubling adds the bet once more, so that much must be left; a bet of 0 would pass but
        // change nothing.
        Enable(x2Button, CurrentBet > 0 && CanAdd(CurrentBet));
        Enable(amount100Button, CanAdd(100));
        Enable(amount500Button, CanAdd(500));
        Enable(amount2000Button, CanAdd(2000));
        Enable(amount10000Button, CanAdd(10000));
        Enable(spinButton, CurrentBet > 0 && CurrentBet <= totalMoney);
    }
}
