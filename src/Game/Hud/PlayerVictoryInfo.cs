using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>One of the three fighters of a team after a match, with name and title.</summary>
public sealed class PlayerVictoryInfo : Component
{
    public Label? nickname;
    public PlayerAvatar? avatar;
    public Image? rank;
    public Label? titleName;
    public Label? titleDescription;
    public Label? leagueResult;
    public Image? leagueImage;

    public SkinnableCharacter? characterModel;

    /// <summary>The body that wears the fighter's single clothes.</summary>
    public SkinPlayer? body;

    /// <summary>Light around the fighter's edges, since the clothes may have the other team's colour.</summary>
    public Finish? teamFinish;

    /// <summary>How this fighter shows joy: a state of the body's animation. Beside each other, each has another.</summary>
    public string joy = "Victory";

    /// <summary>What appears when it is this fighter's turn.</summary>
    public SceneObject? titleGroup;

    /// <summary>Marks the best of the winners.</summary>
    public SceneObject? MVP;

    /// <param name="league">The change of the fighter's league score.</param>
    public void Init(PlayerGameInfo info, int league, Color leagueColor)
    {
        nickname.Write(PlayerResultField.NameOf(info));
        avatar?.SetAvatar(AvatarsData.Instance.GetAvatarById(info.avatarId).icon);
        rank?.Sprite = RankIcons.Instance.GetSpriteByRank(info.rank);
        WriteTitle(info);
        leagueImage?.Sprite = LeaguesSettings.Instance.GetLeague(info.leagueScores + league).GetImage;
        leagueResult.Write(league.ToString("+0;-0;0", CultureInfo.InvariantCulture));
        leagueResult?.Color = leagueColor;
    }

    /// <summary>Shows the title; that of another player arrives a little later.</summary>
    public void WriteTitle(PlayerGameInfo info)
    {
        titleName.Write(BattleTitle.Say(info.BattleTitle));
        titleDescription.Write(BattleTitle.Say(info.BattleTitleDescription));
    }

    /// <summary>Dresses the fighter like the one in the lobby.</summary>
    public void DressAsOwn()
    {
        if (characterModel is null)
            return;
        OwnLook.Clothe(characterModel);
        OwnLook.Arm(characterModel);
        ShowTeam();
    }

    /// <summary>Dresses the fighter as in the match, with a long weapon in hand, and a pistol and a knife at the side.</summary>
    public void Dress(PlayerGameInfo info)
    {
        body?.SetHead(info.HeadNumber);
        characterModel?.InitByDictionary(new Dictionary<SkinClass, int>
        {
            [SkinClass.Tshirts] = info.TshirtSkinID,
            [SkinClass.Pants] = info.PantsSkinID,
            [SkinClass.Gloves] = info.GlovesSkinID,
            [SkinClass.Glasses] = info.GlassesSkinID,
            [SkinClass.Masks] = info.MaskSkinID,
        });
        characterModel?.InitCostume(info.CostumeID);
        var weapons = info.idWeaponUpgrades.Select(static id => DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(id)?.weaponRecord).OfType<WeaponRecord>().ToList();
        Give(info, weapons.Find(IsLong) ?? FindAny(WeaponClass.AssaultRifle));
        foreach (var small in (ReadOnlySpan<WeaponClass>)[WeaponClass.Pistol, WeaponClass.Knife])
            Give(info, weapons.Find(weapon => weapon.WeaponClass == small) ?? FindAny(small));
        ShowTeam();
    }

    /// <summary>The fighter's turn has come: his name appears, and he feels what the match has brought.</summary>
    /// <param name="lead">Of the fighter's team: above 0 after a victory, below after a defeat.</param>
    public void Present(int lead)
    {
        titleGroup?.SetActive(true);
        if (lead > 0)
            characterModel?.Play(joy, 0.1f);
        else if (lead < 0)
            characterModel?.Play("Bowed", 0.6f);
    }

    /// <summary>Weapons keep the colours of their paints.</summary>
    private void ShowTeam()
    {
        foreach (var part in characterModel?.Owner.GetAllInChildren<Renderer>(evenInactive: true) ?? [])
            if (part.Owner.GetInParents<WeaponSkinSetup>() is null)
                part.finish = teamFinish;
    }

    private static bool IsLong(WeaponRecord weapon) =>
        weapon.WeaponClass is WeaponClass.AssaultRifle or WeaponClass.Shotgun or WeaponClass.MachineGun or WeaponClass.SniperRifle or WeaponClass.Heavy;

    private static WeaponRecord? FindAny(WeaponClass kind) => DBManager.weaponTable.FirstOrDefault(weapon => weapon.WeaponClass == kind && weapon.weaponPrefab.Length > 0);

    private void Give(PlayerGameInfo info, WeaponRecord? weapon)
    {
        // The charm belongs to the level of the weapon that the player owns.
        if (weapon?.weaponUpgrades is [var first, ..] levels)
            characterModel?.InitWeapon(first.id, info.weaponsSkinsDict.GetValueOrDefault(weapon.id), levels.Max(level => info.weaponsCharmsDict.GetValueOrDefault(level.id)));
    }
}
