using Sixfold.Online.Backend;

namespace Sixfold.Game.Services;

/// <summary>Sends through the player backend, which keeps messages until the receiver is there.</summary>
public sealed class BackendPush : IPushPlatform
{
    private static readonly Dictionary<string, string> Headers = new() { ["dataEncoding"] = "true" };

    private readonly List<PushMessage> early = [];
    private Action<PushMessage>? listeners;
    private BackendClient? backend;

    public event Action<PushMessage>? Received
    {
        add
        {
            listeners += value;
            foreach (var message in early)
                value?.Invoke(message);
            early.Clear();
        }
        remove => listeners -= value;
    }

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

    public void Send(string userId, string message, bool waits, Action<bool> done)
    {
        if (backend is { IsLoggedIn: true })
            backend.SendPush(userId, message, Headers, waits, answer => done(answer.IsSuccess));
        else
            NextFrame.Call(() => done(false));
    }

    private void Tell(PushMessage message)
    {
        if (listeners is null)
            early.Add(message);
        else
            listeners(message);
    }
}
