using Sixfold.Game.Core;

namespace Sixfold.Game.Match;

/// <inheritdoc cref="INetService"/>
[InjectionAlias(typeof(INetService))]
public sealed class NetService : Service, INetService;
