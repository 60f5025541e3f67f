using System.Security.Cryptography;
using Sixfold.Online.Backend;

namespace Sixfold.Server.Backend;

/// <summary>Players, how they log in, and what others see of them.</summary>
internal sealed class Accounts(BackendStore store)
{
    public const string Key = "key";
    public const string Device = "device";
    public const string Custom = "custom";

    private const int MaxAvatarLength = 500;

    /// <summary>Only for accounts that were made before devices had keys.</summary>
    public LoginAnswer Login(string kind, string secret)
    {
        Require(secret.Length is > 0 and <= 200, "This is no login.");
        return store.Do(step => FindOwner(step, kind, Secrets.Hash(secret)) is { } known
            ? Answer(step, known, isNew: false)
            : throw new BackendException(BackendErrorCode.AccountNotFound, "No account belongs to this login."));
    }

    /// <param name="publicHalf">The public half of a key. The device has proven that it has the key by signing this request.</param>
    /// <param name="welcome">Throws when the server has no room for a new player.</param>
    public LoginAnswer LoginWithKey(byte[] publicHalf, bool create, Action welcome)
    {
        var hash = SHA256.HashData(publicHalf);
        return store.Do(step =>
        {
            if (FindOwner(step, Key, hash) is { } known)
                return Answer(step, known, isNew: false);

            if (!create)
                throw new BackendException(BackendErrorCode.AccountNotFound, "No account belongs to this device.");

            welcome();

            // The id comes from the device's key, so a player has the same id on every server, and friends find each other again.
            var player = Create(step, Convert.ToHexString(hash, 0, 8));
            step.Execute("INSERT INTO logins VALUES ($0, $1, $2)", Key, hash, player);
            return Answer(step, player, isNew: true);
        });
    }

    /// <param name="former">
    /// Ids by which the device logged in before it had a key. They stop working here, since every host of a server has seen them.
    /// </param>
    public void LinkKey(string player, byte[] publicHalf, bool force, IReadOnlyList<string> former)
    {
        var hash = SHA256.HashData(publicHalf);
        store.Do(step =>
        {
            if (FindOwner(step, Key, hash) is { } owner && owner != player && !force)
                throw new BackendException(BackendErrorCode.LinkedToOtherAccount, "The device is linked to another account.");

            step.Execute("INSERT OR REPLACE INTO logins VALUES ($0, $1, $2)", Key, hash, player);
            foreach (var secret in former)
                step.Execute("DELETE FROM logins WHERE kind IN ($0, $1) AND hash = $2 AND player = $3", Device, Custom, Secrets.Hash(secret), player);
        });
    }

    /// <param name="viewer">The player who asks. Only the account's own player sees its links.</param>
    public AccountInfo Find(string player, string viewer) => store.Do(step => Find(step, "id", player, viewer));

    public AccountInfo FindByName(string name, string viewer) => store.Do(step => Find(step, "nameKey", PlayerNames.KeyOf(name), viewer));

    public void SetName(string player, string name)
    {
        name = PlayerNames.Trim(name);
        Require(PlayerNames.IsName(name), "This can't be a name.");
        store.Do(step =>
        {
            if (step.Text("SELECT id FROM players WHERE nameKey = $0", PlayerNames.KeyOf(name)) is { } owner && owner != player)
                throw new BackendException(BackendErrorCode.NameNotAvailable, "Another player has this name.");

            step.Execute("UPDATE players SET name = $1, nameKey = $2 WHERE id = $0", player, name, PlayerNames.KeyOf(name));
        });
    }

    public void SetAvatar(string player, string avatar)
    {
        Require(avatar.Length <= MaxAvatarLength, "This address is too long.");
        store.Do(step => { step.Execute("UPDATE players SET avatar = $1 WHERE id = $0", player, avatar); });
    }

    public static LoginAnswer Answer(BackendStore step, string player, bool isNew) =>
        new(player, step.Text("SELECT name FROM players WHERE id = $0", player), isNew);

    /// <summary>Makes a player, under this id unless someone has it.</summary>
    public static string Create(BackendStore step, string id)
    {
        while (step.Execute("INSERT OR IGNORE INTO players (id) VALUES ($0)", id) == 0)
            id = RandomId();

        return id;
    }

    public static string RandomId() => Convert.ToHexString(RandomNumberGenerator.GetBytes(8));

    public static void Require(bool isSound, string message)
    {
        if (!isSound)
            throw new BackendException(BackendErrorCode.InvalidRequest, message);
    }

    private static string? FindOwner(BackendStore step, string kind, byte[] hash) =>
        step.Text("SELECT player FROM logins WHERE kind = $0 AND hash = $1", kind, hash);

    private static AccountInfo Find(BackendStore step, string column, string value, string viewer)
    {
        var found = step.Query($"SELECT id, name, avatar FROM players WHERE {column} = $0", row => (Id: row.GetString(0), Name: row.GetText(1), Avatar: row.GetText(2)), value);
        if (found.Count == 0)
            throw new BackendException(BackendErrorCode.AccountNotFound, "There is no such player.");

        var (id, name, avatar) = found[0];
        var links = id == viewer
            ? step.Query("SELECT provider, id, name FROM identities WHERE player = $0", row => new IdentityLink(row.GetString(0), row.GetString(1), row.GetString(2)), id)
            : [];
        return new AccountInfo(id, name, avatar, links);
    }
}
