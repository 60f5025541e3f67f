using Sixfold.Game.Core;

namespace Sixfold.Game.Social;

/// <summary>Never connects yet, so there is nothing to leave.</summary>
[InjectionAlias(typeof(IVoiceService))]
public sealed class VoiceService : Service, IVoiceService
{
    public void Disconnect() { }
}
