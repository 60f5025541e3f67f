using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <inheritdoc cref="IQualityService"/>
[InjectionAlias(typeof(IQualityService))]
public sealed class QualityService : Service, IQualityService;
