using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;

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
        MoveMark(panelItem, instant);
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

    /// <summary>Puts the mark right once the tabs have found their places.</summary>
    public void DoHoverMoveToActiveTab() => StartRoutine(DoHoverMoveToActiveTabWithDelay());

    public void CloseAllScreens() => Dispatch(NotificationType.CloseAllScreens);

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        foreach (var row in ItemsData)
            row.Item?.OnClickAction = OnClickAction;
        _delayedCallService.DelayedCall(0, ChooseFirst, checkNull: true);
    }

    /// <summary>Whoever opened the panel before may have chosen another.</summary>
    private void ChooseFirst()
    {
        if (currentItem is null && ItemsData is [{ Item: { } first }, ..])
            OnClickAction(first, instant: true);
    }

    private void MoveMark(CustomizeMenuItem item, bool instant)
    {
        if (_hoverImage is null)
            return;
        Tween.Stop(_hoverImage.Transform);
        if (instant)
            _hoverImage.TweenAlpha(1, 0);
        _hoverImage.Transform.TweenPosition(item.Transform.Position, instant ? 0 : _fadeDuration);
        _hoverImage.Rect.SetSize(((RectTransform)item.Transform).Size);
    }

    private IEnumerator DoHoverMoveToActiveTabWithDelay()
    {
        yield return Wait.FrameEnd;
        yield return Wait.FrameEnd;
        if ((currentItem ?? ItemsData.FirstOrDefault()?.Item) is not { } item || _hoverImage is null)
            yield break;
        _hoverImage.Rect.SetSize(((RectTransform)item.Transform).Size);
        _hoverImage.Transform.TweenX(item.Transform.Position.X, _fadeDuration);
    }
}
