using Sixfold.Online.Backend;

namespace Sixfold.Game.Services;

/// <summary>Sends through the player backend, which keeps messages until the receiver is there.</summary>
public sealed class BackendPush : IPushPlatform
{
    private static readonly Dictionary<string, string> Headers = new() { ["dataEncoding"] = "true" };

    private BackendClient? backend;

    public event Action<PushMessage>? Received;

    public BackendClient? Backend
    {
        get => backend;
        set
        {
            if (backend is not null)
                backend.PushReceived -= Tell;
            backend = value;
            if (backend is not null)
                backend.PushReceived += Tell;
        }
    }

    public void Send(string userId, string title, string body, Action<bool> done)
    {
        if (backend is { IsLoggedIn: true })
            backend.SendPush(userId, title, body, Headers, answer => done(answer.IsSuccess));
        else
            NextFrame.Call(() => done(false));
    }

    private void Tell(PushMessage message) => Received?.Invoke(message);
}
