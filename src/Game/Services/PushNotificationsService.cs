using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <inheritdoc cref="IPushNotificationsService"/>
[InjectionAlias(typeof(IPushNotificationsService))]
public sealed class PushNotificationsService : Service, IPushNotificationsService;
