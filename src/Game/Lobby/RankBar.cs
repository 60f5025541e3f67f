using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Lobby;

/// <summary>How far the player is from his rank to the next.</summary>
public sealed class RankBar : DIBehaviour
{
    public Slider? bar;

    /// <summary>What he is on the way to.</summary>
    public Image? nextRank;

    [Inject] private readonly IPlayerDataService playerDataService = null!;

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        playerDataService.playerDataBinding += Show;
        Show();
    }

    protected override void OnDestroy()
    {
        if (playerDataService is not null)
            playerDataService.playerDataBinding -= Show;
        base.OnDestroy();
    }

    private static int BeginOf(int rank) => DBManager.playerRankTable.GetRecordById<PlayerRankRecord>(rank)?.raiting ?? 0;

    private void Show()
    {
        var rank = playerDataService.Rank;
        var hasNext = rank < DBManager.playerRankTable.GetMaxRank();
        nextRank?.Owner.SetActive(hasNext);
        bar?.NormalizedValue = hasNext ? (playerDataService.Rating - BeginOf(rank)) / (float)Math.Max(1, BeginOf(rank + 1) - BeginOf(rank)) : 1;
        if (hasNext)
            nextRank?.Sprite = RankIcons.Instance.GetSpriteByRank(rank + 1);
    }
}
