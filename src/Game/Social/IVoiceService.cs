using Sixfold.Game.Core;

namespace Sixfold.Game.Social;

/// <summary>Talk inside a party or a team.</summary>
public interface IVoiceService : IService
{
    bool IsConnected { get; }

    /// <summary>Leaves the room it is in and joins this one; blank joins the last one again.</summary>
    void ConnectNow(string roomName);

    void Disconnect();
}
