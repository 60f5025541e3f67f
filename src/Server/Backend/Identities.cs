using System.Globalization;
using System.Net;
using System.Security.Cryptography;
using Sixfold.Online.Backend;
using Sixfold.Online.Links;

namespace Sixfold.Server.Backend;

/// <summary>
/// Stands in for outside identity providers: names with passwords, kept apart by provider. Signing in gives a code,
/// and the code links an account or opens the linked one.
/// </summary>
internal sealed class Identities(BackendStore store, Secrets secrets)
{
    private const string Purpose = "identity";
    private const int MaxOwners = 100;
    private static readonly TimeSpan CodeLifetime = TimeSpan.FromMinutes(10);

    /// <summary>Tries to sign in by one name from one address. Guessing there doesn't lock the owner out elsewhere.</summary>
    private readonly FlowMeters<(string Provider, string Name, IPAddress Home)> tries = new(perSecond: 8 / 60.0, burst: 8);

    /// <summary>Tries to sign in by one name from all addresses together.</summary>
    private readonly FlowMeters<(string Provider, string Name)> allTries = new(perSecond: 8 / 60.0, burst: 100);

    /// <param name="player">
    /// The player who asks, by the session. Tries made elsewhere don't hold up the name's own player, who needs the password all the same.
    /// </param>
    /// <param name="welcome">Throws when the server has no room for a new player.</param>
    public IdentityAnswer SignIn(string provider, string name, string password, IPAddress client, string? player, Action welcome)
    {
        name = name.Trim();
        Accounts.Require(IsProvider(provider) && name.Length is > 0 and <= 100 && password.Length is > 0 and <= 200, "A name and a password are needed.");
        var key = name.ToUpper(CultureInfo.InvariantCulture);
        ForbidGuessing(tries.Take((provider, key, AddressMeter.HomeOf(client))));
        var found = store.Do(step => step.Query("SELECT id, salt, hash, player FROM identities WHERE provider = $0 AND nameKey = $1",
            row => (Id: row.GetString(0), Salt: (byte[])row[1], Hash: (byte[])row[2], Owner: row.GetText(3)), provider, key));
        if (found.Count > 0)
        {
            var (id, salt, hash, owner) = found[0];
            ForbidGuessing(player is not null && player == owner || allTries.Take((provider, key)));
            return CryptographicOperations.FixedTimeEquals(Secrets.HashPassword(password, salt), hash)
                ? Answer(provider, id, name)
                : throw new BackendException(BackendErrorCode.WrongCredentials, "The password is wrong.");
        }

        welcome();
        var newId = Accounts.RandomId();
        var newSalt = RandomNumberGenerator.GetBytes(16);
        var newHash = Secrets.HashPassword(password, newSalt);
        var isMade = store.Do(step => step.Execute("INSERT OR IGNORE INTO identities VALUES ($0, $1, $2, $3, $4, $5, NULL)", provider, key, name, newId, newSalt, newHash) > 0);

        // Another player may have taken the name since the first look.
        return isMade ? Answer(provider, newId, name) : SignIn(provider, name, password, client, player, welcome);
    }

    /// <inheritdoc cref="SignIn"/>
    public LoginAnswer Login(string provider, string code, bool create, Action welcome)
    {
        var id = Open(provider, code);
        return store.Do(step =>
        {
            if (Owner(step, id) is { } owner)
                return Accounts.Answer(step, owner, isNew: false);

            if (!create)
                throw new BackendException(BackendErrorCode.AccountNotFound, "No account is linked to this identity.");

            welcome();
            var player = Accounts.Create(step, Accounts.RandomId());
            step.Execute("UPDATE identities SET player = $1 WHERE id = $0", id, player);
            return Accounts.Answer(step, player, isNew: true);
        });
    }

    /// <summary>Links an identity to the player's account. An account has at most one of each provider, so a new one replaces the old one.</summary>
    public void Link(string player, string provider, string code, bool force)
    {
        var id = Open(provider, code);
        store.Do(step =>
        {
            if (Owner(step, id) is { } owner && owner != player && !force)
                throw new BackendException(BackendErrorCode.LinkedToOtherAccount, "The identity is linked to another account.");

            step.Execute("UPDATE identities SET player = NULL WHERE provider = $0 AND player = $1", provider, player);
            step.Execute("UPDATE identities SET player = $1 WHERE id = $0", id, player);
        });
    }

    public void Unlink(string player, string provider) =>
        store.Do(step => { step.Execute("UPDATE identities SET player = NULL WHERE provider = $0 AND player = $1", provider, player); });

    public List<IdentityOwner> FindOwners(string provider, IReadOnlyList<string> ids)
    {
        Accounts.Require(ids.Count <= MaxOwners, "These are too many identities.");
        return store.Do(step => ids
            .Select(id => (Id: id, Player: step.Text("SELECT player FROM identities WHERE provider = $0 AND id = $1", provider, id)))
            .Where(found => found.Player is not null)
            .Select(found => new IdentityOwner(found.Id, found.Player!))
            .ToList());
    }

    private static string? Owner(BackendStore step, string id) => step.Text("SELECT player FROM identities WHERE id = $0", id);

    private static bool IsProvider(string provider) => provider.Length is > 0 and <= 20 && provider.All(char.IsAsciiLetterOrDigit);

    private IdentityAnswer Answer(string provider, string id, string name) =>
        new(provider, id, name, secrets.Seal(Purpose, $"{provider}/{id}", CodeLifetime));

    private string Open(string provider, string code) =>
        secrets.Open(Purpose, code)?.Split('/') is [var sealedProvider, var id] && sealedProvider == provider
            ? id
            : throw new BackendException(BackendErrorCode.WrongCredentials, "The sign-in has run out.");

    private static void ForbidGuessing(bool isFine)
    {
        if (!isFine)
            throw new BackendException(BackendErrorCode.TooManyRequests, "Too many tries. Wait a minute.");
    }
}
