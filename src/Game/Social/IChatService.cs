using Sixfold.Game.Core;

namespace Sixfold.Game.Social;

/// <summary>Channels, private lines and presence of friends.</summary>
public interface IChatService : IService;
