using System.Collections;
using System.Globalization;
using Microsoft.Data.Sqlite;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>
/// The owner of the catalogue: every item there is, with all that is fixed about it. Loaded once at the start, then
/// read from everywhere; nothing writes to it. Links between records hold from <see cref="WasInited"/> on.
/// </summary>
public static class DBManager
{
    // Catalogues up to this version are from before the game had a tutorial.
    private const ulong LastVersionWithoutTutorial = 54;

    private static readonly PerWorld<Catalogue> own = new(static () => new Catalogue());

    private static readonly Func<WriteableDBTable>[] builders =
    [
        () => itemTable = new ItemTable(true, false),
        () => weaponTable = new WeaponTable(true, false),
        () => weaponUpgradeTable = new WeaponUpgradeTable(true, false),
        () => playerRankTable = new PlayerRankTable(true, false),
        () => weaponAccessoriesTable = new WeaponAccessoriesTable(true, false),
        () => weaponSkinsTable = new WeaponSkinsTable(true, false),
        () => armorsTable = new ArmorTable(true, false),
        () => armorUpgradeTable = new ArmorUpgradeTable(true, false),
        () => consumableTable = new ConsumableTable(true, false),
        () => chestTable = new ChestTable(true, false),
        () => skinTable = new SkinTable(true, false),
        () => collectionsTable = new CollectionsTable(true, false),
    ];

    /// <summary>Every table of either database, in construction order; links are resolved through it.</summary>
    public static List<DBTable> initedTables => own.Value.AllTables;

    /// <summary>Open only while the catalogue loads.</summary>
    public static ref SqliteConnection? database => ref own.Value.Database;

    /// <summary>0 to 1.</summary>
    public static ref float loadingProgress => ref own.Value.LoadingProgress;

    public static ref ItemTable itemTable => ref own.Value.ItemTable;

    public static ref WeaponTable weaponTable => ref own.Value.WeaponTable;

    public static ref WeaponUpgradeTable weaponUpgradeTable => ref own.Value.WeaponUpgradeTable;

    public static ref PlayerRankTable playerRankTable => ref own.Value.PlayerRankTable;

    public static ref WeaponAccessoriesTable weaponAccessoriesTable => ref own.Value.WeaponAccessoriesTable;

    public static ref WeaponSkinsTable weaponSkinsTable => ref own.Value.WeaponSkinsTable;

    public static ref ArmorTable armorsTable => ref own.Value.ArmorsTable;

    public static ref ArmorUpgradeTable armorUpgradeTable => ref own.Value.ArmorUpgradeTable;

    public static ref ConsumableTable consumableTable => ref own.Value.ConsumableTable;

    public static ref ChestTable chestTable => ref own.Value.ChestTable;

    public static ref SkinTable skinTable => ref own.Value.SkinTable;

    public static ref CollectionsTable collectionsTable => ref own.Value.CollectionsTable;

    public static bool WasInited
    {
        get => own.Value.WasInited;
        private set => own.Value.WasInited = value;
    }

    /// <summary>The catalogue or the player's database can't be read, so the game can't start.</summary>
    public static bool HasFailed
    {
        get => own.Value.HasFailed;
        private set => own.Value.HasFailed = value;
    }

    /// <summary>Whether the start before this one already had a catalogue with a tutorial.</summary>
    public static ref bool NeedTutorial => ref own.Value.NeedTutorial;

    /// <summary>Version of this build's catalogue.</summary>
    public static ulong CurrentVersion
    {
        get => own.Value.CurrentVersion;
        private set => own.Value.CurrentVersion = value;
    }

    /// <summary>Version at the start before this one; 0 when there was none.</summary>
    public static ulong LastVersion
    {
        get => own.Value.LastVersion;
        private set => own.Value.LastVersion = value;
    }

    private static List<WriteableDBTable> readOnlyTables => own.Value.ReadOnlyTables;

    // The last fifth of the way belongs to the player's own database.
    private static int LoadingSteps => builders.Length + 3;

    private static string WorkingCopy => Path.Combine(DataFolders.Cache, "game.db");

    private static string VersionPath => Path.Combine(DataFolders.Cache, "db_ver");

    /// <summary>
    /// Loads the catalogue, and the player's database before the links are made. Loading again replaces every table.
    /// </summary>
    /// <param name="initScript">Runs the load step by step; without it, the first step does everything.</param>
    public static IEnumerator Init(Component? initScript, bool fromAdmin)
    {
        var load = InitDBManager(initScript, fromAdmin);
        if (initScript == null)
            load.MoveNext();
        else
            yield return initScript.StartRoutine(load);
    }

    private static IEnumerator InitDBManager(Component? initScript, bool fromAdmin)
    {
        var isImmediate = initScript == null;
        Reset();
        if (!Open())
        {
            HasFailed = true;
            yield break;
        }

        if (!isImmediate)
            yield return null;
        foreach (var build in builders)
        {
            if (!Load(build))
            {
                HasFailed = true;
                yield break;
            }

            loadingProgress = readOnlyTables.Count / (float)LoadingSteps;
        }
        if (!isImmediate)
            yield return null;

        var userDatabase = UserDBManager.Init(initScript, fromAdmin);
        if (isImmediate)
            userDatabase.MoveNext();
        else
            yield return userDatabase;
        if (UserDBManager.HasFailed)
        {
            Close();
            HasFailed = true;
            yield break;
        }

        foreach (var table in initedTables)
            table.ConnectTables();
        Close();
        NeedTutorial = LastVersion > LastVersionWithoutTutorial;
        WriteVersion();
        loadingProgress = 1;
        WasInited = true;
    }

    private static void Reset()
    {
        Close();
        readOnlyTables.Clear();
        loadingProgress = 0;
        WasInited = false;
        HasFailed = false;
    }

    private static bool Open()
    {
        ReadVersions();
        try
        {
            var catalogue = World.Current.Content.Load<BinaryAsset>("DB/game") ?? throw new FileNotFoundException("There is no catalogue.");
            SafeFile.Insist(() => File.WriteAllBytes(WorkingCopy, catalogue.Bytes));
            World.Current.Content.Unload(catalogue);

            // Without pooling the file is free again once the connection is closed.
            database = new SqliteConnection(new SqliteConnectionStringBuilder
            {
                DataSource = WorkingCopy,
                Mode = SqliteOpenMode.ReadWrite,
                Pooling = false,
            }.ToString());
            database.Open();
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or SqliteException)
        {
            Log.Exception(error, "opening the catalogue");
            Close();
            return false;
        }
    }

    private static bool Load(Func<WriteableDBTable> build)
    {
        try
        {
            readOnlyTables.Add(build());
            return true;
        }
        catch (SqliteException error)
        {
            Log.Exception(error, "reading the catalogue");
            Close();
            return false;
        }
    }

    private static void ReadVersions()
    {
        CurrentVersion = 1;
        if (ulong.TryParse(World.Current.Content.Load<TextAsset>("DB/db_ver")?.Text, NumberStyles.None, CultureInfo.InvariantCulture, out var current))
            CurrentVersion = current;
        else
            Log.Error("DB version read error!");

        LastVersion = 0;
        try
        {
            if (File.Exists(WorkingCopy) && File.Exists(VersionPath)
                && ulong.TryParse(File.ReadAllText(VersionPath), NumberStyles.None, CultureInfo.InvariantCulture, out var last))
                LastVersion = last;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Exception(error, "reading the last catalogue's version");
        }
    }

    private static void WriteVersion()
    {
        try
        {
            File.WriteAllText(VersionPath, CurrentVersion.ToString(CultureInfo.InvariantCulture));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Exception(error, "keeping the catalogue's version");
        }
    }

    private static void Close()
    {
        database?.Dispose();
        database = null;
    }

    private sealed class Catalogue
    {
        public readonly List<DBTable> AllTables = [];
        public readonly List<WriteableDBTable> ReadOnlyTables = [];
        public SqliteConnection? Database;
        public float LoadingProgress;
        public bool WasInited, HasFailed, NeedTutorial;
        public ulong CurrentVersion, LastVersion;

        public ItemTable ItemTable = null!;
        public WeaponTable WeaponTable = null!;
        public WeaponUpgradeTable WeaponUpgradeTable = null!;
        public PlayerRankTable PlayerRankTable = null!;
        public WeaponAccessoriesTable WeaponAccessoriesTable = null!;
        public WeaponSkinsTable WeaponSkinsTable = null!;
        public ArmorTable ArmorsTable = null!;
        public ArmorUpgradeTable ArmorUpgradeTable = null!;
        public ConsumableTable ConsumableTable = null!;
        public ChestTable ChestTable = null!;
        public SkinTable SkinTable = null!;
        public CollectionsTable CollectionsTable = null!;
    }
}
