using System.Numerics;
using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Social;

/// <summary>What <see cref="PlayerReactionWidget"/> is opened with.</summary>
/// <param name="Place">Of the button beside which it opens.</param>
/// <param name="To">Record id of who is meant.</param>
public sealed record PlayerReactionData(Vector3 Place, int To = BaseGameMode.Everybody)
{
    /// <summary>Else only a friendship or a report.</summary>
    public bool AllowsWords { get; init; } = true;

    /// <summary>Seconds until it is sent.</summary>
    public float Delay { get; init; }

    /// <summary>Without data it lies in the middle and speaks to all.</summary>
    public static PlayerReactionData Read(object? data) =>
        data is object[] and [Vector3 place, int to, bool allowsWords, float delay]
            ? new PlayerReactionData(place, to) { AllowsWords = allowsWords, Delay = delay }
            : new PlayerReactionData(new Vector3(960, 540, 0));

    public object[] Write() => [Place, To, AllowsWords, Delay];

    public void Show() =>
        App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.PlayerReactionWidget, ViewCreationOptions.NoShroud, Write()));
}
