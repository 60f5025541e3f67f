using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Lobby;

/// <summary>How far the player has come from the present rank to the next.</summary>
public sealed class RankBar : PlayerFigures
{
    public Slider? bar;

    /// <summary>The sign of the next rank.</summary>
    public Image? nextRank;

    protected override void Show()
    {
        var next = DBManager.playerRankTable.GetRecordById<PlayerRankRecord>(playerDataService.Rank + 1);
        nextRank?.Owner.SetActive(next is not null);
        bar?.NormalizedValue = DBManager.playerRankTable.GetProgress(playerDataService.Rank, playerDataService.Rating);
        if (next is not null)
            nextRank?.Sprite = RankIcons.Instance.GetSpriteByRank(next.id);
    }
}
