using Sixfold.Game.Core;

namespace Sixfold.Game.Social;

/// <summary>Speech within a team or party.</summary>
public interface IVoiceService : IService
{
    void Disconnect();
}
