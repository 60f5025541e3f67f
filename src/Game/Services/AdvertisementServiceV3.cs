using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <inheritdoc cref="IAdvertisementService"/>
[InjectionAlias(typeof(IAdvertisementService))]
public sealed class AdvertisementServiceV3 : Service, IAdvertisementService;
