using Sixfold.Online.Backend;

namespace Sixfold.Game.Services;

/// <summary>Lets the player prove who he is elsewhere, so that his account can be found again from any device.</summary>
public interface ISignIn
{
    /// <param name="provider">"Google" or "Facebook".</param>
    /// <param name="done">Gets null without an error when the player cancelled.</param>
    void SignIn(string provider, Action<IdentityAnswer?, BackendError?> done);
}
