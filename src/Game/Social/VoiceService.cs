using Sixfold.Game.Core;

namespace Sixfold.Game.Social;

/// <inheritdoc cref="IVoiceService"/>
/// <remarks>Not connected to anything yet.</remarks>
[InjectionAlias(typeof(IVoiceService))]
public sealed class VoiceService : Service, IVoiceService
{
    public bool IsConnected => false;

    public void ConnectNow(string roomName) => LogWarning("There is no voice room yet to join.");

    public void Disconnect() { }
}
