using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Services;

/// <summary>Names and passwords that the game's own server keeps, in the place of outside providers.</summary>
public sealed class LocalSignIn : ISignIn
{
    /// <summary>Asks for a name and a password. Answers with null when the player gives none.</summary>
    public delegate void Prompt(string provider, Action<(string Name, string Password)?> answer);

    /// <summary>Set by the view that asks; without one, every sign-in is cancelled.</summary>
    public static Prompt? Ask { get; set; }

    public void SignIn(string provider, Action<IdentityAnswer?, BackendError?> done)
    {
        if (Ask is null)
            Log.Warning($"Nothing asks for a name at {provider} yet, so the sign-in is cancelled.");
        var ask = Ask ?? ((_, answer) => answer(null));
        ask(provider, given =>
        {
            if (given is var (name, password))
                World.Current.Module<PlayerBackend>().Client.SignIn(provider, name, password, answer => done(answer.Value, answer.Error));
            else
                World.Current.StartRoutine(Later(() => done(null, null)));
        });
    }

    private static IEnumerator Later(Action answer)
    {
        yield return null;
        answer();
    }
}
