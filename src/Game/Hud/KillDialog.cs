using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Arsenal;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Match;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>The screen between two lives: shows the killer and the weapon, and leads back into the fight.</summary>
public sealed partial class KillDialog : DIBehaviour
{
    /// <summary>Seconds after which the player comes back without pressing the button.</summary>
    private const float AutoRespawnDelay = 6;

    public Label? _fraggedByText;
    public PlayerAvatar? _killerAvatar;
    public Image? rankIcon;

    /// <summary>Everything about the killer; hidden when there was none.</summary>
    public SceneObject? killerPanel;

    /// <summary>Everything about the killer's weapon.</summary>
    public SceneObject? weaponPanel;

    public Image? _iconWeapon;
    public Image? _glowIconWeapon;
    public Image? _iconWeaponsRarity;
    public Label? _nameWeapon;
    public Image? charmIcon;
    public UpgradeIndicatorView? upgradeView;
    public StatTrackView? statTrackView;
    public Label? _textTimerRespawn;
    public Button? _respawnButton;

    /// <summary>Lies over the button until it may be used.</summary>
    public SceneObject? countdownPanel;

    /// <summary>Fills until the next life.</summary>
    public Image? respawnProgress;

    public Button? reactionButton;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IDelayedCallService _delayedCallService = null!;
    [Inject] private readonly IAdvertisementService advertisement_service = null!;
    [Inject] private readonly GameSettings _gameSettings = null!;

    private SceneObject? player;
    private UserInfoTraker? _killer;
    private Tween? countdown;
    private int _idWeaponUpgrade;
    private int shownTenths;

    /// <summary>When the player comes back without pressing the button, in real time.</summary>
    private double respawnTime;

    private bool isOpen;

    public void Open(PlayerDeathParams deathData)
    {
        // It may be opened before it ever came to life.
        App.Inject(this);
        isOpen = true;
        if (GameSoundsData.Instance.killDialogShowed is { } sound)
            AudioManager.PlayHere(sound);
        (player, _killer, _idWeaponUpgrade) = (deathData.Player, deathData.Killer?.Get<UserInfoTraker>(), deathData.IdWeaponUpgrade);
        ShowKiller();
        Owner.SetActive(true);
        reactionButton?.Owner.SetActive(_killer?.PlayerGameInfo is not null);
        StartCountdown(_gameSettings.RespawnTime);
    }

    public void Close()
    {
        if (isOpen)
            CloseShop();
        CancelRespawn();
        isOpen = false;
        Owner.SetActive(false);
        advertisement_service?.HideBottomBanner();
    }

    /// <summary>The counter on the weapon that killed the player. Comes before the screen opens.</summary>
    public void SetKillerStatTrak(int totalKills, int statTrakId)
    {
        if (isOpen || statTrackView is null)
            return;
        var track = statTrakId > 0 ? Array.Find(WeaponStatTracksData.Instance.GetStatTracks, one => one.Item?.id == statTrakId) : null;
        statTrackView.Owner.SetActive(track is not null);
        if (track is null)
            return;
        var rarity = track.Item!.itemRarity;
        statTrackView.SetNumbers(totalKills);
        statTrackView.SetNumbersColor(track.NumbersColor);
        statTrackView.SetOutlineVisible(rarity > ItemRarity.Common);
        statTrackView.SetOutlineColor(RarityColors.Instance.GetColorByType(rarity));
    }

    public void OnClickButtonRespawn()
    {
        // What he said, reported or bought here, and the answer to it, must not lie over the fight.
        foreach (var view in (ReadOnlySpan<ViewName>)[ViewName.PlayerReactionWidget, ViewName.AlertDialog, ViewName.KillScreenIAPConfirmation])
            Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(view, false));
        var dead = player;
        Close();
        if (dead.Exists())
            dead.Get<Respawner>()?.Respawn();
    }

    public void OnReactionWidgetClick()
    {
        if (_killer?.PlayerGameInfo is not { } info || reactionButton is null)
            return;
        new PlayerReactionData(reactionButton.Transform.Position, info.id).Show();
    }

    protected override void OnFrame()
    {
        // Wait while the store's window is open: the player must not come back behind it.
        if (FrontLayer.IsTaken && respawnTime > 0)
            RespawnLater(AutoRespawnDelay);
        if (IsShopOpen && !IsCovered && Input.TakePress(Key.Escape))
            customize_panel?.Close();
        if (!IsShopOpen && !IsCovered && _respawnButton is { IsActiveAndEnabled: true, Interactable: true } button && Input.TakePress(Key.Space))
            button.Click();
    }

    protected override void OnDestroy()
    {
        if (isOpen)
            Close();
        base.OnDestroy();
    }

    private void StartCountdown(float seconds)
    {
        CancelRespawn();
        respawnTime = 0;
        AllowRespawn(false);
        shownTenths = -1;
        countdown = Tween.Value(this, seconds, 0, seconds, SetTimerText, Ease.Linear).OnStep(share => respawnProgress?.FillAmount = share).OnEnd(GivePermissionRespawn);
        SetTimerText(seconds);
    }

    private void SetTimerText(float value)
    {
        var tenths = (int)MathF.Round(value * 10);
        if (tenths == shownTenths)
            return;
        shownTenths = tenths;
        _textTimerRespawn.Write(localeService.Format("ids_respawn_in", value.ToString("F1", CultureInfo.InvariantCulture)));
    }

    private void GivePermissionRespawn()
    {
        _textTimerRespawn.Write(localeService.GetString("ids_play"));
        AllowRespawn(true);
        RespawnLater(AutoRespawnDelay);
    }

    /// <summary>Brings the player back after this many seconds, or later if that was planned.</summary>
    private void RespawnLater(float seconds)
    {
        respawnTime = Math.Max(respawnTime, Time.RealNow + seconds);
        _delayedCallService.RemoveDelayedCallsTo(OnClickButtonRespawn);
        _delayedCallService.DelayedCall((float)(respawnTime - Time.RealNow), OnClickButtonRespawn, checkNull: true);
    }

    private void AllowRespawn(bool isAllowed)
    {
        _respawnButton?.Interactable = isAllowed;
        _respawnButton?.Owner.SetActive(isAllowed);
        countdownPanel?.SetActive(!isAllowed);
    }

    private void CancelRespawn()
    {
        countdown?.Stop();
        _delayedCallService?.RemoveDelayedCallsTo(OnClickButtonRespawn);
    }

    private void ShowKiller()
    {
        var info = _killer?.PlayerGameInfo;
        _fraggedByText.Write(_killer?.GetName());
        killerPanel?.SetActive(info is not null);
        weaponPanel?.SetActive(false);
        if (info is null)
            return;
        _killerAvatar?.SetAvatar(AvatarsData.Instance.GetAvatarById(info.avatarId).icon);
        rankIcon?.Sprite = RankIcons.Instance.GetSpriteByRank(info.rank);
        if (DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(_idWeaponUpgrade) is { weaponRecord: { } weapon, itemRecord: { } item } upgrade)
            ShowWeapon(info, upgrade, weapon, item);
        advertisement_service.ShowBottomBanner();
    }

    private void ShowWeapon(PlayerGameInfo killer, WeaponUpgradeRecord upgrade, WeaponRecord weapon, ItemRecord item)
    {
        weaponPanel?.SetActive(true);
        var skin = killer.weaponsSkinsDict.GetValueOrDefault(weapon.id) is > 0 and var skinId ? DBManager.weaponSkinsTable.GetRecordById<WeaponSkinRecord>(skinId) : null;
        _nameWeapon.Write(WeaponPictures.Name(localeService, weapon.item ?? item, skin));
        WeaponPictures.Show(_iconWeapon, _glowIconWeapon, item, skin);
        _iconWeaponsRarity?.Color = RarityColors.Instance.GetColorByType(WeaponPictures.RareOne(item, skin).ItemRarity);
        upgradeView?.Init(upgrade.upgradeLevel + 1, weapon.weaponUpgrades.Length);
        var charm = killer.weaponsCharmsDict.GetValueOrDefault(upgrade.id) is > 0 and var charmId
            ? DBManager.weaponAccessoriesTable.GetRecordById<WeaponAccessoriesRecord>(charmId)?.item
            : null;
        charmIcon?.Owner.SetActive(charm is not null);
        if (charm is not null)
            charmIcon?.Sprite = ItemPictures.Icon(charm);
    }
}
