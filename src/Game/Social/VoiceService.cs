using Sixfold.Game.Core;

namespace Sixfold.Game.Social;

/// <inheritdoc cref="IVoiceService"/>
[InjectionAlias(typeof(IVoiceService))]
public sealed class VoiceService : Service, IVoiceService;
