using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>One of the three fighters of a team after a match, with what is told of him.</summary>
public sealed class PlayerVictoryInfo : Component
{
    public Label? nickname;
    public PlayerAvatar? avatar;
    public Image? rank;
    public Label? titleName;
    public Label? titleDescription;
    public Label? leagueResult;
    public Image? leagueImage;

    /// <summary>His body, as the match knew it.</summary>
    public SkinPlayer? characterModel;

    /// <summary>What lies in his hand hangs here.</summary>
    public SceneObject? hand;

    /// <summary>All that comes up when it is his turn.</summary>
    public SceneObject? titleGroup;

    /// <summary>Marks the best of the winners.</summary>
    public SceneObject? MVP;

    /// <param name="league">What his league score changes by.</param>
    public void Init(PlayerGameInfo info, int league, Color leagueColor)
    {
        nickname.Write(info.name);
        avatar?.SetAvatar(AvatarsData.Instance.GetAvatarById(info.avatarId).icon);
        rank?.Sprite = RankIcons.Instance.GetSpriteByRank(info.rank);
        titleName.Write(info.BattleTitle);
        titleDescription.Write(info.BattleTitleDescription);
        leagueImage?.Sprite = LeaguesSettings.Instance.GetLeague(info.leagueScores + league).GetImage;
        leagueResult.Write(league.ToString("+0;-0;0", CultureInfo.InvariantCulture));
        leagueResult?.Color = leagueColor;
        titleGroup?.SetActive(false);
        MVP?.SetActive(false);
    }

    public void Dress(IEnumerable<(SkinClass Kind, int Skin)> clothes, int head, WeaponRecord? weapon)
    {
        characterModel?.SetHead(head);
        foreach (var (kind, skin) in clothes)
            characterModel?.SetSkin(kind, skin);
        if (hand is not null && weapon is not null && ItemTemplates.ModelOf(weapon) is { } model)
            model.Copy(hand.Transform);
    }
}
