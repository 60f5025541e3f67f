/*
 * Carries a request for an advertisement as one notification: the type wanted, what to call at the
 * start and with the result, and any extra object. The setters are private, so values are given
 * through Create and don't change afterwards.
 */
using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <summary>Only for whoever builds on the game, which itself uses <c>IAdvertisementService</c>.</summary>
public sealed class AdsRequestNotificationParams : NotificationParams
{
    public AdvertisementType AdType { get; private init; }

    public Action? StartCallback { get; private init; }

    public Action<AdvertisementType, AdvertisementResult>? ResultCallback { get; private init; }

    public object? ExtraData { get; private init; }

    /// <summary>
    /// For callers without a start callback; a call with the type alone also lands here.
    /// </summary>
    public static AdsRequestNotificationParams Create(AdvertisementType adType, Action<AdvertisementType, AdvertisementResult>? resultCallback = null, object? extraData = null) =>
        Create(adType, null, resultCallback, extraData);

    public static AdsRequestNotificationParams Create(
        AdvertisementType adType, Action? adStartCallback, Action<AdvertisementType, AdvertisementResult>? resultCallback, object? extraData = null) =>
        new() { AdType = adType, StartCallback = adStartCallback, ResultCallback = resultCallback, ExtraData = extraData };

    public override string ToString() => $"[AdsRequestNotificationParams] {AdType}";
}
