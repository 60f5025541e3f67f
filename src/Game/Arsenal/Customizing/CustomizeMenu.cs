using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>The tabs of a <see cref="CustomizePanel"/>, with a mark that moves to the chosen one. The first is chosen by itself.</summary>
public sealed class CustomizeMenu : DIBehaviour
{
    public List<CustomizeMenuData> ItemsData = [];

    public Image? _hoverImage;

    /// <summary>Seconds of all motion to another tab.</summary>
    public float _fadeDuration = 0.5f;

    [Inject] private readonly IDelayedCallService _delayedCallService = null!;

    private CustomizeMenuItem? currentItem;

    /// <summary>Chooses a tab.</summary>
    /// <param name="panelItem">Its button.</param>
    /// <param name="instant">Without motion.</param>
    public void OnClickAction(CustomizeMenuItem panelItem, bool instant)
    {
        currentItem = panelItem;
        TabMark.Move(_hoverImage, panelItem, instant ? 0 : _fadeDuration);
        foreach (var row in ItemsData)
            row.TabView?.SetActive(false);
        foreach (var row in ItemsData)
        {
            if (row.Item != panelItem)
                continue;
            row.TabView?.SetActive(true);
            row.MenuEvent.Invoke();
            if (row.DontToggle)
                continue;
            foreach (var other in ItemsData)
                other.Item?.EnableButton(_fadeDuration, instant);
            panelItem.DisableButton(_fadeDuration, instant);
        }
    }

    /// <summary>Chooses the tab that stands for a state of the panel, without motion.</summary>
    public void Choose(CustomizePanel.State state)
    {
        if (ItemsData.Find(row => row.Item?.State == state)?.Item is { } item)
            item.OnClickAction?.Invoke(item, true);
    }

    public void CloseAllScreens() => Dispatch(NotificationType.CloseAllScreens);

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        foreach (var row in ItemsData)
            row.Item?.OnClickAction = OnClickAction;
        _delayedCallService.DelayedCall(0, ChooseFirst, checkNull: true);
    }

    /// <summary>Chooses the first tab, unless the panel was opened with another one.</summary>
    private void ChooseFirst()
    {
        if (currentItem is null && ItemsData is [{ Item: { } first }, ..])
            OnClickAction(first, instant: true);
    }
}
