using Sixfold.Online.Backend;

namespace Sixfold.Game.Services;

/// <summary>Accounts that the player backend itself keeps in place of other companies': a name and a password.</summary>
public sealed class BackendSignIn : ISignIn
{
    /// <summary>Asks the player for name and password; answers null when the player cancels. Without it nobody can sign in.</summary>
    public Action<string, Action<(string Name, string Password)?>>? Ask { get; set; }

    public void SignIn(BackendClient backend, string provider, Action<IdentityAnswer?> done)
    {
        if (Ask is null)
            NextFrame.Call(() => done(null));
        else
            Ask(provider, Continue);

        void Continue((string Name, string Password)? identity)
        {
            if (identity is { } given)
                backend.SignIn(provider, given.Name, given.Password, answer => done(answer.IsSuccess ? answer.Value : null));
            else
                NextFrame.Call(() => done(null));
        }
    }
}
