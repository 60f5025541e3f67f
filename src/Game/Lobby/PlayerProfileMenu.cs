using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>The tabs of the player's side panel. It always opens at the first one.</summary>
public sealed class PlayerProfileMenu : DIBehaviour
{
    private const float SecondsToFirstTab = 0.1f;

    public List<PlayerProfileMenuData> ItemsData = [];

    /// <summary>Marks the chosen tab.</summary>
    public Image? _hoverImage;

    /// <summary>Of the mark's way to another tab, in seconds.</summary>
    public float _fadeDuration = 0.5f;

    [Inject] private readonly IDelayedCallService _delayedCallService = null!;

    public void OnClickAction(MenuPanelItem panelItem, bool instant)
    {
        foreach (var row in ItemsData)
        {
            row.Item?.EnableButton(_fadeDuration, instant);
            row.TabView.SafeSetActive(row.Item == panelItem);
        }

        panelItem.DisableButton(_fadeDuration, instant);
        if (!instant)
            UISoundType.DefaultButtonClick.Play();
        TabMark.Move(_hoverImage, panelItem, instant ? 0 : _fadeDuration);
    }

    public void OnProfileClose() => _delayedCallService.DelayedCall(SecondsToFirstTab, SelectFirst, checkNull: true);

    public MenuPanelItem? GetMainMenuPanelItemByTab(PlayerProfileMenuTab tab) => ItemsData.Find(row => row.ArsenalMenuTab == tab)?.Item;

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        foreach (var row in ItemsData)
            row.Item?.OnClickAction = OnClickAction;
        OnProfileClose();
    }

    private void SelectFirst()
    {
        if (ItemsData is [{ Item: { } first }, ..])
            OnClickAction(first, true);
    }
}
