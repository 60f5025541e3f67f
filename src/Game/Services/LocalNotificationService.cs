using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <inheritdoc cref="ILocalNotificationService"/>
[InjectionAlias(typeof(ILocalNotificationService))]
public sealed class LocalNotificationService : Service, ILocalNotificationService;
