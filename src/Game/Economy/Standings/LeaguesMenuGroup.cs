using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>The tabs of the standings. Chooses the first one by itself.</summary>
public sealed class LeaguesMenuGroup : DIBehaviour
{
    private const float SecondsToFirstTab = 0.1f;

    /// <summary>In the order of the tabs.</summary>
    public LeagueMenuGroup[] menuGroup = [];

    /// <summary>Lies under the caption of the chosen tab.</summary>
    public RectTransform? selectionActive;

    /// <summary>Seconds in which it moves there, and in which captions change their colour.</summary>
    public float fadeDuration = 0.3f;

    public LeaderboardDialog? leaderboard;

    [Inject] private readonly IDelayedCallService delayedCallService = null!;

    private int currentPage;

    public void OnTabClick(int next)
    {
        UISoundType.DefaultButtonClick.Play();
        ChangeTab(next);
    }

    public void ChangeTab(int next)
    {
        var (last, chosen) = (menuGroup[currentPage], menuGroup[next]);
        if (chosen.isLocked || chosen.groupTab is { IsActive: true })
            return;
        last.text?.TweenColor(last.WhiteColor, fadeDuration);
        last.groupTab.SafeSetActive(false);
        currentPage = next;
        chosen.text?.TweenColor(chosen.BlackColor, fadeDuration);
        chosen.groupTab.SafeSetActive(true);
        if (selectionActive.Exists() && chosen.menuTab is { } tab)
            selectionActive.TweenPosition(tab.Position, fadeDuration);
        leaderboard?.ShowGroup(chosen.group);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        foreach (var tab in menuGroup)
            tab.groupTab.SafeSetActive(false);
        delayedCallService.DelayedCall(SecondsToFirstTab, ChooseFirst, checkNull: true);
    }

    private void ChooseFirst()
    {
        if (!Array.Exists(menuGroup, static tab => tab.groupTab is { IsActive: true }))
            ChangeTab(0);
    }

    /// <summary>A tab and what it shows.</summary>
    public sealed class LeagueMenuGroup
    {
        /// <summary>Of the caption while the tab is chosen, and while it isn't.</summary>
        public Color BlackColor = Color.Black, WhiteColor = Color.White;

        public TypeGroup group;
        public RectTransform? menuTab;
        public Label? text;
        public SceneObject? groupTab;
        public bool isLocked;

        public enum TypeGroup
        {
            MyLeague = 0,
            TopPlayers = 1,
            TopClans = 2,
            TopFreinds = 3,
            Clanwars = 4,
        }
    }
}
