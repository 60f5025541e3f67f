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

    private void Show()
    {
        var next = DBManager.playerRankTable.GetRecordById<PlayerRankRecord>(playerDataService.Rank + 1);
        nextRank?.Owner.SetActive(next is not null);
        bar?.NormalizedValue = DBManager.playerRankTable.GetProgress(playerDataService.Rank, playerDataService.Rating);
        if (next is not null)
            nextRank?.Sprite = RankIcons.Instance.GetSpriteByRank(next.id);
    }
}
