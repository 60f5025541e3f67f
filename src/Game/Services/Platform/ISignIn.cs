using Sixfold.Online.Backend;

namespace Sixfold.Game.Services;

/// <summary>Lets the player sign in with an account of another company.</summary>
public interface ISignIn
{
    /// <param name="backend">Where the account is used.</param>
    /// <param name="provider">"google" or "facebook".</param>
    /// <param name="done">Called once, in a later frame; null when the player cancelled or was refused.</param>
    void SignIn(BackendClient backend, string provider, Action<IdentityAnswer?> done);
}
