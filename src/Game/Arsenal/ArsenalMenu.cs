using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Lobby;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>A bar of tabs inside a screen of the lobby. Opens the first one by itself.</summary>
public sealed class ArsenalMenu : DIBehaviour
{
    private const float SecondsToFirstTab = 0.1f;

    public List<ArsenalMenuData> ItemsData = [];

    /// <summary>Of all motion to another tab, in seconds.</summary>
    public float fadeDuration = 0.5f;

    /// <summary>Marks the chosen tab.</summary>
    public Image? hoverImage;

    [Inject] private readonly IDelayedCallService delayedCallService = null!;

    /// <summary>Chooses a tab.</summary>
    /// <param name="panelItem">Its button.</param>
    /// <param name="instant">Without motion or sound.</param>
    public void OnClickAction(MenuPanelItem panelItem, bool instant)
    {
        EnableAllButtons(instant);
        panelItem.DisableButton(fadeDuration, instant);
        if (!instant)
            UISoundType.DefaultButtonClick.Play();
        TabMark.Move(hoverImage, panelItem, instant ? 0 : fadeDuration);
        foreach (var row in ItemsData)
            row.TabView?.SetActive(row.Item == panelItem);
    }

    public void EnableAllButtons(bool instant)
    {
        foreach (var row in ItemsData)
            row.Item?.EnableButton(fadeDuration, instant);
    }

    public void CloseAllScreens() => Dispatch(NotificationType.CloseAllScreens);

    /// <summary>The tab must be there.</summary>
    public MenuPanelItem GetMainMenuPanelItemByTab(ArsenalMenuTab tab) => ItemsData.First(row => row.ArsenalMenuTab == tab).Item!;

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        foreach (var row in ItemsData)
            row.Item?.OnClickAction = OnClickAction;
        delayedCallService.DelayedCall(SecondsToFirstTab, OpenFirst, checkNull: true);
    }

    private void OpenFirst()
    {
        if (ItemsData is [{ Item: { } first }, ..])
            OnClickAction(first, instant: true);
    }
}
