using Sixfold.Online.Backend;

namespace Sixfold.Game.Services;

/// <summary>Lets the player prove who he is with an account that he has elsewhere.</summary>
public interface ISignIn
{
    /// <param name="backend">Where the account is used.</param>
    /// <param name="provider">"google" or "facebook".</param>
    /// <param name="done">Once, in a later frame; null when he gave up or was refused.</param>
    void SignIn(BackendClient backend, string provider, Action<IdentityAnswer?> done);
}
