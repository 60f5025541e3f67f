using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>The player's name and rank above the menu. A click opens the player's statistics.</summary>
public sealed class ProfileCard : PlayerFigures
{
    public Label? playerName, rankName;
    public Image? rankIcon;

    [Inject] private readonly ILocaleService localeService = null!;

    public void OnOpenStats()
    {
        UISoundType.DefaultButtonClick.Play();
        Owner.GetInParents<MainMenuWidget>()?.OpenOverTab(ViewName.StatsScreen);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.LanguageChanged, (_, _) => Show());
    }

    protected override void Show()
    {
        playerName.Write(playerDataService.PlayerName);
        rankName.Write(localeService.GetString($"ids_rank{playerDataService.Rank}"));
        rankIcon?.Sprite = RankIcons.Instance.GetSpriteByRank(playerDataService.Rank);
    }
}
