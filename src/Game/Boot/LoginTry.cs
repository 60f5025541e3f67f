using System.Collections;
using Sixfold.Game.Data;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Boot;

/// <summary>One try to log in and to read what the backend has of the player.</summary>
internal sealed class LoginTry(IPlayFabService backend)
{
    public LoginAnswer? Account { get; private set; }

    /// <summary>The server is too new for this program. The profile isn't asked for then.</summary>
    public bool NeedsUpdate { get; private set; }

    /// <summary>For <see cref="ProfileRestore"/>. Null when the try has failed.</summary>
    public IReadOnlyDictionary<string, UserDataValue>? UserData { get; private set; }

    public IEnumerator Run()
    {
        var login = new BackendAnswer<LoginAnswer>();
        backend.LoginPlayFab(login.Take);
        yield return login;
        Account = login.Value;
        if (Account is null)
            yield break;

        var version = new BackendAnswer<bool>();
        backend.IsNewVersionAvaliable(version.Take);
        yield return version;
        NeedsUpdate = version.Value;
        if (NeedsUpdate)
            yield break;

        var userData = new BackendAnswer<IReadOnlyDictionary<string, UserDataValue>>();
        backend.LoadUserData(userData.Take);
        yield return userData;
        UserData = userData.Value;
    }
}
