using System.Diagnostics.CodeAnalysis;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Online;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Data;

/// <summary>The game's one connection to the player backend, and what is known of the player's account there.</summary>
public sealed class PlayerBackend : WorldModule
{
    private static readonly PerWorld<ServerAddress> address = new(static () => new ServerAddress("127.0.0.1"));

    private static readonly PerWorld<bool> isDataNewer = new();

    private BackendClient? client;

    /// <summary>Where the backend is. The program sets it before the app starts; otherwise it is on this machine.</summary>
    public static ref ServerAddress Address => ref address.Value;

    /// <summary>No server can start on this machine, as a newer version of the game has used its folder. Set by the program, too.</summary>
    public static ref bool IsDataNewer => ref isDataNewer.Value;

    /// <summary>Connects to <see cref="Address"/> when first asked for.</summary>
    public BackendClient Client => client ??= Connect();

    /// <summary>The account of the last login; null before it.</summary>
    public string? AccountId { get; internal set; }

    /// <summary>The operator's patch for a new player. It waits until the player has the things that everybody starts with.</summary>
    internal string WaitingPatch { get; set; } = "";

    /// <summary>The operator's patch that the profile has had, and that the next upload removes from the backend. Null when there is none.</summary>
    internal string? TakenPatch { get; set; }

    /// <summary>The profile copy that the backend has, as far as this run knows.</summary>
    internal byte[]? Uploaded { get; set; }

    /// <summary>
    /// Names the text of <see cref="Uploaded"/>. An upload replaces only the copy of this name, never one that another device wrote.
    /// </summary>
    internal string UploadedName { get; set; } = "";

    /// <summary>The server is there, and the client speaks for the account that the game plays for.</summary>
    internal bool IsLoggedIn => Stage != ProfileStage.Moving && Client.Presence == BackendPresence.Online && AccountId != null && Client.PlayerId == AccountId;

    /// <summary>The client speaks for the account that the profile belongs to, and the player is here.</summary>
    internal bool MayUpload => IsLoggedIn && Stage == ProfileStage.Here;

    /// <summary>The player's backend id; null before the very first login.</summary>
    internal static string? OwnId => TryGetOwnId(out var id) ? id : null;

    private static ProfileStage Stage => ProfileState.Current.Stage;

    /// <summary>The player's backend id: of this run's login, or else of the last one. False before the very first login.</summary>
    internal static bool TryGetOwnId([NotNullWhen(true)] out string? id)
    {
        id = World.Current.Module<PlayerBackend>().AccountId;
        var user = UserDBManager.WasInited ? UserDBManager.user.Current : null;
        if (string.IsNullOrWhiteSpace(id))
        {
            id = string.IsNullOrWhiteSpace(user?.playFabId) ? null : user.playFabId;
            return id != null;
        }

        if (user != null && user.playFabId != id)
        {
            user.playFabId = id;
            user.Save();
        }

        return true;
    }

    internal bool Has(byte[] profile) => Uploaded is { } uploaded && profile.AsSpan().SequenceEqual(uploaded);

    protected override void OnReceive() => client?.Poll();

    /// <summary>Waits a moment for the last upload.</summary>
    protected override void OnShutdown() => client?.Dispose();

    private static BackendClient Connect() => new(Address, Path.Combine(DataFolders.Persistent, "servers"))
    {
        CallbackFailed = static error => Log.Exception(error, "a backend callback"),
    };
}
