using System.Collections;
using System.Text.Json;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Players;

/// <inheritdoc cref="IPlayerDataService"/>
[InjectionAlias(typeof(IPlayerDataService))]
public sealed partial class PlayerDataService : Service, IPlayerDataService
{
    private const float SecondsBetweenUploads = 2;

    private static readonly JsonSerializerOptions PublicJson = new();

    [Inject] private ILocaleService localeService = null!;
    [Inject] private IPlayFabService _playFabService = null!;
    [Inject] private IapProductsSettings productsSettings = null!;
    [Inject] private IStoreService storeService = null!;

    private VirtualControlCompleteParams[]? buffered_parsed_input_settings;
    private PlayerDataHandler? _playerDataBinding;
    private Routine? export;
    private bool isFullDiskTold;

    public event Action? Reloading;

    public event PlayerDataHandler playerDataBinding
    {
        add
        {
            _playerDataBinding += value;
            value();
        }
        remove => _playerDataBinding -= value;
    }

    public VirtualControlCompleteParams[]? InputSettings =>
        buffered_parsed_input_settings ??= ParseInputSettings(User.virtual_control_settings);

    public PlayerPublicData CurrentPlayerPublicData => new(User.playerRating, User.softCurrency, User.goldCurrency, User.keysCurrency);

    public string CurrentPlayerPublicDataJson => JsonSerializer.Serialize(CurrentPlayerPublicData, PublicJson);

    private static UserRecord User => UserDBManager.user.Current;

    public override void Run()
    {
        base.Run();
        _playerDataBinding?.Invoke();
        UserTable.onPlayerDataChanged += TellChange;
        UserDBManager.ProfileReplaced += ForgetParsed;
        StartRoutine(UploadChanges());
    }

    public PlayerPublicData ParsePlayerPublicData(string? data)
    {
        if (string.IsNullOrWhiteSpace(data))
            return default;

        try
        {
            return JsonSerializer.Deserialize<PlayerPublicData>(data, PublicJson);
        }
        catch (JsonException error)
        {
            LogError("A player's public data can't be read: {0}", error.Message);
            return default;
        }
    }

    public void ChangeInputSettings(VirtualControlCompleteParams[] newSettings)
    {
        User.virtual_control_settings = JsonSerializer.Serialize(newSettings);
        User.Save();
        buffered_parsed_input_settings = null;
    }

    public void ReloadGame()
    {
        Reloading?.Invoke();
        UserDBManager.Flush();
        var backend = World.Module<PlayerBackend>();
        // Changes that only this device has are kept, and the next login finds them newer than the backend's copy.
        var isMoving = ProfileState.Current.Stage == ProfileStage.Moving;
        if (isMoving)
            ProfileRestore.KeepMoved();
        var isNeeded = !isMoving && !backend.Has(UserDBManager.SaveToBytes());
        // Stop an upload that is being prepared: it would find no profile.
        export?.Stop();
        // Keep the database open, since screens show the profile until the new scene is there. The boot closes it.
        ProfileState.Current.StartOver();
        if (!isNeeded)
            UserDBManager.DeleteWhenClosed();
        App.IsReloaded = true;
        World.LoadScene(0);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        UserTable.onPlayerDataChanged -= TellChange;
        UserDBManager.ProfileReplaced -= ForgetParsed;
    }

    private void TellChange() => _playerDataBinding?.Invoke();

    /// <summary>The profile was replaced: forget values read from the last one, so that they don't get into the new one.</summary>
    private void ForgetParsed()
    {
        export?.Stop();
        buffered_parsed_input_settings = null;
        weaponsKills = null;
        battle_season_rewards_taken_infos = null;
        GameSettings.Instance.ForgetFlights();
        TellChange();
    }

    /// <summary>Uploads changes from time to time. During a match changes wait, and so does the message about a full disk.</summary>
    private IEnumerator UploadChanges()
    {
        while (true)
        {
            yield return Wait.Seconds(SecondsBetweenUploads);
            if (SceneIds.KeepsProgressToItsEnd(World.ActiveScene.Name))
                continue;
            CatchUp();
            if (!UserDBManager.NeedSaveToServer)
                continue;

            // Cleared once the export has begun: what changes from here on asks for the next one.
            export = StartRoutine(UserDBManager.DoSaveToBytes(SaveUserDataToServer, null));
            UserDBManager.NeedSaveToServer = false;
        }
    }

    /// <summary>Writes what the disk refused before, or asks the player to make room.</summary>
    private void CatchUp()
    {
        if (UserDBManager.IsBehind)
            UserDBManager.Flush();
        if (UserDBManager.IsBehind && !isFullDiskTold)
        {
            Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Notice(localeService, "ids_disk_full_title", "ids_disk_full_text"));
        }

        isFullDiskTold = UserDBManager.IsBehind;
    }

    private void SaveUserDataToServer(byte[] bytes) => Dispatch(NotificationType.PlayFabSaveUserData, new NotificationParams(bytes));

    private VirtualControlCompleteParams[]? ParseInputSettings(string? text)
    {
        try
        {
            return ControlsLayout.Read(string.IsNullOrEmpty(text) ? ControlsLayout.Default : text);
        }
        catch (Exception error) when (ControlsLayout.IsUnreadable(error))
        {
            LogError("The layout of the controls can't be read: {0}", error.Message);
            return null;
        }
    }
}
