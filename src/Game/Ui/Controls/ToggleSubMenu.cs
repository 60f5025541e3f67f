using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>A bar of tabs. Opens the first one by itself.</summary>
public sealed class ToggleSubMenu : DIBehaviour
{
    /// <summary>Seconds of real time until the first tab opens.</summary>
    public float FirstClickActionDelay = 0.1f;

    public List<ToggleSubMenuData> ItemsData = [];

    [Inject] private IDelayedCallService _delayedCallService = null!;

    public void ActivateToggleItemByIndex(int index, bool instant)
    {
        if (index < ItemsData.Count && ItemsData[index].Item is { } item)
            OnClickAction(item, true);
    }

    public void OnClickAction(ToggleSubMenuItem item, bool instant)
    {
        foreach (var tab in ItemsData)
            tab.TabView.SafeSetActive(false);
        foreach (var tab in ItemsData)
        {
            if (tab.Item != item)
                continue;
            tab.TabView.SafeSetActive(true);
            tab.MenuEvent.Invoke();
            if (tab.DontToggle)
                continue;
            EnableAllButtons(instant);
            item.DisableButton();
        }
    }

    public void EnableAllButtons(bool instant)
    {
        foreach (var tab in ItemsData)
            tab.Item?.EnableButton();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        foreach (var tab in ItemsData)
            if (tab.Item.Exists())
                tab.Item.OnClickAction = OnClickAction;
        _delayedCallService.DelayedCall(FirstClickActionDelay, OpenFirst, checkNull: true);
    }

    private void OpenFirst()
    {
        if (ItemsData is [{ Item: { } first }, ..])
            OnClickAction(first, true);
    }
}
