using System.Numerics;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Match;

/// <summary>What the choice of quick words is opened with.</summary>
/// <param name="Place">Place of the button beside which the widget opens.</param>
/// <param name="To">Record id of the player who is spoken to.</param>
public sealed record PlayerReactionData(Vector3 Place, int To = BaseGameMode.Everybody)
{
    /// <summary>Otherwise only a friendship or a report is offered.</summary>
    public bool AllowsWords { get; init; } = true;

    /// <summary>Seconds until the message is sent.</summary>
    public float Delay { get; init; }

    /// <summary>Without data the widget lies in the middle of the screen and speaks to everybody.</summary>
    public static PlayerReactionData Read(object? data) =>
        data is object[] and [Vector3 place, int to, bool allowsWords, float delay]
            ? new PlayerReactionData(place, to) { AllowsWords = allowsWords, Delay = delay }
            : new PlayerReactionData(new Vector3(960, 540, 0));

    public object[] Write() => [Place, To, AllowsWords, Delay];

    public void Show() =>
        App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.PlayerReactionWidget, ViewCreationOptions.NoShroud, Write()));
}
