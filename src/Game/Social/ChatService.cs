using Sixfold.Game.Core;

namespace Sixfold.Game.Social;

/// <inheritdoc cref="IChatService"/>
[InjectionAlias(typeof(IChatService))]
public sealed class ChatService : Service, IChatService;
