using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Match;

namespace Sixfold.Game.Hud;

/// <summary>One participant's row in the standings. Goes on counting while the match does.</summary>
public sealed class PlayerResultField : DIBehaviour
{
    public Image? Rank;
    public PlayerAvatar? Avatar;
    public Label? Name;
    public Label? Title;
    public Label? Kills;
    public Label? Deaths;
    public Label? Assists;
    public Label? Score;

    /// <summary>Marks the local player's own row.</summary>
    public SceneObject? mineInfoBackground;

    private (int, int, int) shown = (-1, -1, -1);
    private string? shownTitle;

    public PlayerGameInfo? GameInfo { get; private set; }

    public void Init(PlayerGameInfo info)
    {
        GameInfo = info;
        Name!.Text = info.name ?? "";
        Rank!.Sprite = RankIcons.Instance.GetSpriteByRank(info.rank);
        Avatar!.SetAvatar(AvatarsData.Instance.GetAvatarById(info.avatarId).icon);
        ShowCounters(info);
    }

    public void SetActiveMineView(bool isMine) => mineInfoBackground?.SetActive(isMine);

    protected override void OnFrame()
    {
        if (GameInfo is not null)
            ShowCounters(GameInfo);
    }

    private void ShowCounters(PlayerGameInfo info)
    {
        if (shownTitle != info.BattleTitle)
            Title!.Text = shownTitle = info.BattleTitle ?? "";
        if (shown == (info.killCount, info.deathCount, info.assistKillCount))
            return;
        shown = (info.killCount, info.deathCount, info.assistKillCount);
        Write(Kills!, info.killCount);
        Write(Deaths!, info.deathCount);
        Write(Assists!, info.assistKillCount);
        Write(Score!, (info.killCount + info.pointCaptureCount) * 100 + info.assistKillCount * 50);
    }

    private static void Write(Label label, int number) => label.Text = number.ToString(CultureInfo.InvariantCulture);
}
