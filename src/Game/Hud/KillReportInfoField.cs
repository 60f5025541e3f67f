using System.Collections;
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>A row of the <see cref="KillReportMonitor"/>: a kill, a reaction or a farewell. It fades out by itself.</summary>
public sealed class KillReportInfoField : Component
{
    private const float ShownTime = 7;
    private const float FadeTime = 0.6f;

    /// <summary>Colour of the local player's team.</summary>
    public Color _deltaColor;

    public Color _reconColor;
    public Label? _killer;
    public Label? _target;
    public Label? _reactionMessage;
    public Image? _weaponImage;

    /// <summary>Its parent frames it.</summary>
    public Image? _reactionEmoticon;

    public Image? _headshotObject;
    public UpgradeIndicatorView? upgradeView;
    public SceneObject? DefaultBG;
    public SceneObject? DeathBG;
    public SceneObject? KillBG;
    public SceneObject? ReactionBG;

    [Inject] private readonly ILocaleService _localService = null!;
    [Inject] private readonly IGameService _gameService = null!;

    private CanvasGroup? _canvasGroup;

    /// <summary>Record id of the participant whose words it shows; 0 for none.</summary>
    public int Speaker { get; private set; }

    /// <summary>The local player's team.</summary>
    private static int OwnTeam => Network.Client.LocalPlayer.Team ?? UserInfoTraker.NoTeam;

    /// <summary>
    /// Shows a kill. Without a record of the killer the row stays empty. A player who died without an enemy stands alone, beside a skull.
    /// </summary>
    public void Initialize(SceneObject killer, SceneObject target, int idWeaponUpgrade, bool isHeadshot)
    {
        Clear();
        if (killer.Get<UserInfoTraker>() is not { } winner)
            return;
        if (killer != target)
            ShowName(_killer, winner);
        _headshotObject?.Owner.SetActive(isHeadshot);
        if (target.Get<UserInfoTraker>() is not { } loser)
            return;
        ShowName(_target, loser);
        DeathBG?.SetActive(loser.IsLocalPlayer());
        KillBG?.SetActive(winner.IsLocalPlayer() && !loser.IsLocalPlayer());
        DefaultBG?.SetActive(!winner.IsLocalPlayer() && !loser.IsLocalPlayer());
        ShowWeapon(idWeaponUpgrade);
        if (killer == target)
            ShowSkull();
    }

    /// <summary>Shows a reaction. If the match has no record of one of the two, the row stays empty.</summary>
    public void InitializeReaction(int fromActorId, int toActorId, ReactionType reactionType, string reactionId)
    {
        Clear();
        Speaker = fromActorId;
        if (_gameService.gameMode?.GetPlayerGameInfoById(fromActorId) is not { } from)
            return;
        var to = toActorId == BaseGameMode.Everybody ? null : _gameService.gameMode.GetPlayerGameInfoById(toActorId);
        var line = Coloured(from) + ": " + (to is null ? "" : Coloured(to) + ", ");
        if (reactionType == ReactionType.Message)
            line += _localService.GetString(reactionId);
        ShowLine(line);
        if (reactionType != ReactionType.Emoticon || _reactionEmoticon is null)
            return;
        _reactionEmoticon.Transform.Parent?.Owner.SetActive(true);
        _reactionEmoticon.Sprite = int.TryParse(reactionId, CultureInfo.InvariantCulture, out var id) ? EmoticonsData.Instance.GetEmoticonById(id)?.icon : null;
        _reactionEmoticon.Enabled = _reactionEmoticon.Sprite is not null;
    }

    public void InitializeLeaver(PlayerGameInfo leaver)
    {
        Clear();
        ShowLine(_localService.Format("ids_player_left", Coloured(leaver)));
    }

    protected override void OnCreate()
    {
        App.Inject(this);
        _canvasGroup = Get<CanvasGroup>();
    }

    protected override void OnEnable()
    {
        _canvasGroup?.Alpha = 1;
        StartRoutine(FadeOut());
    }

    private IEnumerator FadeOut()
    {
        yield return Wait.Seconds(ShownTime);
        for (var time = 0f; time < FadeTime; time += Time.Delta)
        {
            _canvasGroup?.Alpha = 1 - time / FadeTime;
            yield return null;
        }
        ObjectPool.Return(Owner);
    }

    /// <summary>Rows serve again and again, as one kind or the other.</summary>
    private void Clear()
    {
        Speaker = 0;
        foreach (var part in (ReadOnlySpan<SceneObject?>)[_killer?.Owner, _target?.Owner, _reactionMessage?.Owner, _weaponImage?.Owner,
            _reactionEmoticon?.Transform.Parent?.Owner, _headshotObject?.Owner, DefaultBG, DeathBG, KillBG, ReactionBG])
            part?.SetActive(false);
    }

    private void ShowLine(string line)
    {
        ReactionBG?.SetActive(true);
        _reactionMessage?.Owner.SetActive(true);
        _reactionMessage.Write(line);
    }

    private void ShowName(Label? label, UserInfoTraker who)
    {
        label?.Owner.SetActive(true);
        label.Write(who.GetName());
        label?.Color = who.IsTeamate(OwnTeam) ? _deltaColor : _reconColor;
    }

    private void ShowWeapon(int idWeaponUpgrade)
    {
        if (_weaponImage is null || DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(idWeaponUpgrade) is not { weaponRecord: { } weapon } upgrade)
            return;
        var name = weapon.WeaponClass == WeaponClass.Grenade ? "Grenade" : weapon.weaponIcon;
        _weaponImage.Sprite = World.Content.Load<Sprite>($"{WeaponTable.WeaponSolidIconsPath}/{name}Solid");
        _weaponImage.Owner.SetActive(true);
        _weaponImage.Color = RarityColors.Instance.GetColorByType(upgrade.itemRecord?.ItemRarity ?? ItemRarity.Common);
        _headshotObject?.Color = _weaponImage.Color;
        upgradeView?.Init(upgrade.upgradeLevel + 1, weapon.weaponUpgrades.Length);
    }

    private void ShowSkull()
    {
        if (_weaponImage is null)
            return;
        _weaponImage.Owner.SetActive(true);
        (_weaponImage.Sprite, _weaponImage.Color) = (World.Content.Load<Sprite>("Textures/Ui/Signs/Skull"), Color.White);
        upgradeView?.Init(0, 0);
    }

    private string Coloured(PlayerGameInfo who) => $"<color={(who.team == OwnTeam ? _deltaColor : _reconColor)}>{Label.Escape(who.name)}</color>";
}
