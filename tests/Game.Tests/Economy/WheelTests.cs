using System.Globalization;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Tests.Ui;

namespace Sixfold.Game.Tests.Economy;

public sealed class WheelTests : IDisposable
{
    private readonly ViewWorld game = new();
    private readonly SpinWheelDialog dialog;

    public WheelTests()
    {
        DBManager.Init(null, false).MoveNext();
        game.Frames(10);
        UserDBManager.user.Current.softCurrency = 100_000;
        dialog = (SpinWheelDialog)game.Dialogs.CreateDialog(ViewName.SpinWheelDialog);
        dialog.InitWithData(0);
        game.Frames(15);
    }

    private static int Balance => UserDBManager.user.Current.softCurrency;

    public void Dispose() => game.Dispose();

    /// <summary>What the wheel shows under its arrow in the end is what the player was paid by.</summary>
    [Fact]
    public void A_hundred_spins_add_up()
    {
        var (expected, seen) = (Balance, new HashSet<string>());
        for (var spin = 0; spin < 100; spin++)
        {
            dialog.betGroup!.SetCurrentBet(25 + spin);
            dialog.StartSpin();
            dialog.StartSpin();
            var settled = Balance;
            game.Frames(45, 0.1f);
            var under = dialog.wheel!.sectorsContent!.Children.MinBy(sector => DegreesFromTop(sector.LocalAngles.Z + dialog.wheel.Transform.LocalAngles.Z))!.Owner.Get<WheelSector>()!;
            var multiple = decimal.Parse(under.text!.Text.TrimEnd('x'), CultureInfo.InvariantCulture);
            expected += (int)Math.Round(multiple * (25 + spin), MidpointRounding.ToEven) - (25 + spin) - SpinWheelBetData.Instance.spinCost;
            Assert.Equal((expected, expected, under.text.Text), (settled, Balance, dialog.resultText!.Text));
            seen.Add(under.text.Text);
        }
        Assert.True(seen.Count > 3);
    }

    [Fact]
    public void Nobody_loses_more_than_he_has()
    {
        for (var spin = 0; spin < 30; spin++)
        {
            UserDBManager.user.Current.softCurrency = 100;
            dialog.betGroup!.SetCurrentBet(100);
            dialog.StartSpin();
            Assert.True(Balance >= 0);
            game.Frames(45, 0.1f);
            Assert.True(dialog.betGroup.CurrentBet <= Balance);
        }
    }

    [Fact]
    public void Steps_of_the_bet_stay_within_the_money()
    {
        var bet = dialog.betGroup!;
        bet.SetAllMoney(MoneyType.SoftCurrency, 5);
        Assert.Equal((false, true, false), (bet.spinButton!.Interactable, bet.Percent10Button!.Interactable, bet.amount100Button!.Interactable));
        bet.OnClickPercetage(10);
        Assert.Equal(0, bet.CurrentBet);
        bet.OnClickPercetage(25);
        bet.OnClickDouble();
        Assert.Equal((2, true, true), (bet.CurrentBet, bet.spinButton.Interactable, bet.x2Button!.Interactable));
        bet.OnClickDouble();
        Assert.False(bet.x2Button.Interactable);
    }

    private static float DegreesFromTop(float angle) => Math.Abs(MathF.IEEERemainder(angle, 360));
}
