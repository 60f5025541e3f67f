using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;

namespace Sixfold.Game.Economy;

/// <summary>Lets money that the player has just got fly into the lobby's counters.</summary>
internal static class MoneyFlight
{
    /// <param name="type">Nothing flies for what is no currency.</param>
    /// <param name="count">How much the player got.</param>
    /// <param name="from">Null for the counters' own start.</param>
    public static void Start(MoneyType type, int count, Transform? from = null)
    {
        NotificationType? flight = type switch
        {
            MoneyType.SoftCurrency => NotificationType.StartFlySoftCurrencies,
            MoneyType.HardCurrency => NotificationType.StartFlyHardCurrencies,
            MoneyType.KeysCurrency => NotificationType.StartFlyKeysCurrencies,
            _ => null,
        };
        if (flight is { } start)
            App.Instance.Dispatch(start, new NotificationParams(new FlyResourcesVO(from, count)));
    }
}
