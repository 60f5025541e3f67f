using Sixfold.Game.Core;

namespace Sixfold.Game.Social;

/// <summary>Talk inside a party or a team.</summary>
public interface IVoiceService : IService;
