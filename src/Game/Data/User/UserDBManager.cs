using System.Collections;
using Microsoft.Data.Sqlite;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>
/// The owner of the player's own database: profile, possessions, friends. Changes to the profile raise its revision and are counted by device,
/// which shows whether one copy was built on another.
/// </summary>
public static partial class UserDBManager
{
    public const string UserDBFilename = "user.db";

    /// <summary>Keys of the player's data on the backend: the profile copy, what others may see, and the operator's patch.</summary>
    public const string PROFILE_KEY = "PlayerProfileZR";

    /// <inheritdoc cref="PROFILE_KEY"/>
    public const string PUBLIC_DATA_KEY = "PublicDataZR";

    /// <inheritdoc cref="PROFILE_KEY"/>
    public const string FROM_ADMIN_KEY = "UpdateProfile";

    private static readonly PerWorld<Holder> own = new(static () => new Holder());

    /// <summary>The profile was replaced: what was read from it before no longer holds.</summary>
    public static event Action? ProfileReplaced
    {
        add => own.Value.ProfileReplaced += value;
        remove => own.Value.ProfileReplaced -= value;
    }

    public static ref SqliteConnection? database => ref own.Value.Database;

    /// <summary>Every table built on this database, in build order.</summary>
    public static ref List<WriteableDBTable> initedTables => ref own.Value.Tables;

    public static ref UserDeviceTable userDevice => ref own.Value.UserDevice;

    public static ref UserTable user => ref own.Value.User;

    public static ref UserInventoryTable userInventory => ref own.Value.UserInventory;

    public static ref UserWeaponsTable userWeapons => ref own.Value.UserWeapons;

    public static ref UserPlayersRaitingTable userPlayersRaiting => ref own.Value.UserPlayersRaiting;

    public static ref UserFriendsTable userFriends => ref own.Value.UserFriends;

    public static ref UserItemsDurabilitiesTable userItemsDurabilitiesTable => ref own.Value.UserItemsDurabilitiesTable;

    /// <summary>A protected value was not believed when it was loaded.</summary>
    public static ref bool wasCheated => ref own.Value.WasCheated;

    /// <summary>Something other than the game changed the tables before this start.</summary>
    public static ref bool isCheckChangeData => ref own.Value.WasChangedOutside;

    /// <summary>The tables are loaded; the catalogue may link to them.</summary>
    public static ref bool readyForLink => ref own.Value.IsReadyForLink;

    /// <summary>While the login decides which copy of the profile holds, writes don't ask for an upload.</summary>
    public static bool checkingUserProfileOnServer => ProfileState.Current.Stage == ProfileStage.LoggingIn;

    public static ref bool NeedSaveToServer => ref own.Value.NeedsUpload;

    /// <summary>0 while the database opens, 1 when it is ready.</summary>
    public static float LoadingProgress
    {
        get => own.Value.LoadingProgress;
        private set => own.Value.LoadingProgress = value;
    }

    public static bool WasInited
    {
        get => own.Value.WasInited;
        private set => own.Value.WasInited = value;
    }

    /// <summary>The player's profile is there and settled, so what the player gets now is kept. False while the game starts over.</summary>
    public static bool IsSettled => WasInited && !checkingUserProfileOnServer;

    /// <summary>The database can't be opened, so the game can't start.</summary>
    public static bool HasFailed
    {
        get => own.Value.HasFailed;
        private set => own.Value.HasFailed = value;
    }

    /// <summary>The profile was damaged when this start found it, on this device or on the backend. What holds now is the last good one.</summary>
    public static bool WasDamaged
    {
        get => own.Value.WasDamaged;
        internal set => own.Value.WasDamaged = value;
    }

    /// <summary>Of the database that is open or was last.</summary>
    internal static ref string Folder => ref own.Value.Folder;

    // The changes since the last copy have their revision.
    private static ref bool isRevisionRaised => ref own.Value.IsRevisionRaised;

    private static ref bool isReplacing => ref own.Value.IsReplacing;

    private static string FilePath => Path.Combine(Folder, UserDBFilename);

    // While the login compares copies, saves must not make the profile look newer. What the journal brings back from a match does count.
    private static bool IsWatching => own.Value.IsReplaying || (!isReplacing && !checkingUserProfileOnServer);

    /// <summary>Opens and loads the database. May run again after <see cref="Shutdown"/>.</summary>
    public static IEnumerator Init(Component? initScript, bool fromAdmin)
    {
        InitUserDBManager();
        yield break;
    }

    /// <summary>
    /// Makes the profile as it is now the one to go back to when the file gets damaged. Happens at every start and end, and before a match's
    /// first save waits, so that the journal fits the copy as well.
    /// </summary>
    public static void KeepGoodCopy()
    {
        if (!isCheckChangeData)
            UserDBFile.KeepGoodCopy(database!, FilePath);
        // The good copy has neither the new seal nor the number of the next change: when it takes the file's place, it is an older one.
        userDevice.Current.seal = UserDBSeal.Renew();
        userDevice.SaveObject(userDevice.Current, true);
        isRevisionRaised = false;
    }

    /// <summary>Closes the database. Doing it twice is harmless.</summary>
    public static void Shutdown()
    {
        if (database == null)
            return;

        if (WasInited)
            KeepGoodCopy();
        Close();
    }

    /// <summary>Forgets the profile on this device for good. The database must be closed.</summary>
    public static void DeleteUserDB()
    {
        // It may not have been opened yet.
        Folder = DataFolders.Persistent;
        WriteableDBRecord.DropQueue();
        UserDBFile.Delete(FilePath);
    }

    /// <summary>
    /// Deletes the profile once the database is closed, because screens still show it until then. What this device does with the next one is
    /// counted on, since nothing is lost of what it did before.
    /// </summary>
    public static void DeleteWhenClosed() => (own.Value.IsToBeDeleted, own.Value.Count) = (true, userDevice.Current.count);

    internal static void AskForUpload() => NeedSaveToServer |= IsWatching;

    /// <summary>Marks the profile as newer than every copy made of it so far.</summary>
    /// <param name="saving">The record that is being saved, if any; the revision is written with it when it is the profile's.</param>
    /// <returns>Whether the revision rose.</returns>
    internal static bool RaiseRevision(WriteableDBRecord? saving)
    {
        if (isRevisionRaised || !WasInited || !IsWatching)
            return false;

        var (profile, state) = (user.Current, ProfileState.Current);
        if (!state.Counts(profile))
            return false;

        // After the player went on with another program, changes here must not make this copy the newer one.
        if (state.Stage != ProfileStage.Elsewhere)
        {
            isRevisionRaised = true;
            profile.revision++;
        }

        profile.deviceChanges = Tally.Add(profile.deviceChanges, UserDeviceTable.Place);
        // After a deletion in a match it waits like all else, since the journal has to tell all that the good copy lacks.
        if (saving is null)
            profile.Save();
        else if (saving != profile)
            user.SaveObject(profile, true);
        return true;
    }

    private static void InitUserDBManager()
    {
        Close();
        Folder = DataFolders.Persistent;
        HasFailed = WasDamaged = false;
        LoadingProgress = 0;
        if (!UserDBFile.Open(FilePath, TryLoad, out var wasDamaged))
        {
            Log.Error("Error open user DB");
            HasFailed = true;
            return;
        }

        WasDamaged = wasDamaged;
        // From here on a disk that refuses a write costs no progress.
        WasInited = true;
        BeginCount();
        PrepareDB();
        KeepGoodCopy();
        readyForLink = true;
        LoadingProgress = 1;
        own.Value.TellReplaced();
    }

    /// <summary>Loads the tables from an opened file. Throws when the file isn't sound.</summary>
    private static void TryLoad(SqliteConnection opened)
    {
        database = opened;
        BuildTables();
    }

    private static void BuildTables()
    {
        initedTables = [];
        isCheckChangeData = false;
        userDevice = Built(new UserDeviceTable());
        user = Built(new UserTable(true));
        userWeapons = Built(new UserWeaponsTable(true));
        userInventory = Built(new UserInventoryTable(true));
        userPlayersRaiting = Built(new UserPlayersRaitingTable(true));
        userFriends = Built(new UserFriendsTable(true));
        userItemsDurabilitiesTable = Built(new UserItemsDurabilitiesTable(true));
    }

    private static T Built<T>(T table) where T : WriteableDBTable
    {
        isCheckChangeData |= table.WasAbuseChange;
        return table;
    }

    /// <summary>
    /// Changes are known by their number in a count. A file that isn't the one written last would give numbers anew that other copies of the
    /// profile have already, and their changes would look known. So it begins a count of its own.
    /// </summary>
    private static void BeginCount()
    {
        var device = userDevice.Current;
        if (device.seal.Length > 0 && device.seal == UserDBSeal.Read())
            return;
        device.count = own.Value.Count ?? $"{Guid.NewGuid():N}";
        device.Save();
        own.Value.Count = null;
    }

    private static void PrepareDB()
    {
        own.Value.IsReplaying = true;
        MatchJournal.Replay(initedTables);
        own.Value.IsReplaying = false;
        if (user.Current.tableCreateTime < GameSettings.CheckDate)
            AcceptAsItIs();

        // These need each other's tables.
        user.ApplyFirstInit();
        user.AddRating(0);
        userFriends.RemoveExpiredRecords();
        if (!isCheckChangeData || user.Current.isLocalBan)
            return;
        user.Current.isLocalBan = true;
        user.Current.Save();
    }

    /// <summary>Accepts a changed database as it is, once for each check date.</summary>
    private static void AcceptAsItIs()
    {
        BuildTables();
        isCheckChangeData = false;
        user.Current.tableCreateTime = GameSettings.CheckDate;
        user.Current.isLocalBan = false;
        user.Current.isServerBan = false;
        // Written anew, so that every hash fits again.
        WriteAll();
    }

    private static void Close()
    {
        WriteableDBRecord.LeaveQueue();
        WasInited = wasCheated = isCheckChangeData = readyForLink = NeedSaveToServer = isRevisionRaised = IsBehind = false;
        DBManager.initedTables.RemoveAll(initedTables.Contains);
        initedTables = [];
        userDevice = null!;
        user = null!;
        userInventory = null!;
        userWeapons = null!;
        userPlayersRaiting = null!;
        userFriends = null!;
        userItemsDurabilitiesTable = null!;
        database?.Dispose();
        database = null;
        if (!own.Value.IsToBeDeleted)
            return;
        own.Value.IsToBeDeleted = false;
        DeleteUserDB();
    }

    /// <summary>The player's database of one world, which closes with it.</summary>
    private sealed class Holder : IDisposable
    {
        public SqliteConnection? Database;
        public List<WriteableDBTable> Tables = [];
        public string Folder = "";
        public string? Count;
        public float LoadingProgress;
        public bool WasInited, HasFailed, WasDamaged, WasCheated, WasChangedOutside, IsReadyForLink, NeedsUpload;
        public bool IsRevisionRaised, IsReplaying, IsReplacing, IsTogether, IsBehind, IsToBeDeleted;
        public List<Action> Untold = [];

        public UserDeviceTable UserDevice = null!;
        public UserTable User = null!;
        public UserInventoryTable UserInventory = null!;
        public UserWeaponsTable UserWeapons = null!;
        public UserPlayersRaitingTable UserPlayersRaiting = null!;
        public UserFriendsTable UserFriends = null!;
        public UserItemsDurabilitiesTable UserItemsDurabilitiesTable = null!;

        public event Action? ProfileReplaced;

        public void TellReplaced() => ProfileReplaced?.Invoke();

        public void Dispose() => Shutdown();
    }
}
