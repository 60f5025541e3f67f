using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <inheritdoc cref="IAnalyticsService"/>
[InjectionAlias(typeof(IAnalyticsService))]
public sealed class AnalyticsService : Service, IAnalyticsService;
