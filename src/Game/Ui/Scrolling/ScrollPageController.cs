using System.Collections;
using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>
/// Makes a carousel of a horizontal scroll view: it settles on a page, which toggles and arrows tell and choose. The content
/// hangs on the viewport's middle.
/// </summary>
public sealed class ScrollPageController : Component
{
    /// <summary>Sets itself up; else its owner calls <see cref="Init"/>.</summary>
    public bool initOnStart;

    public bool useScale = true;
    public bool useAlpha = true;
    public bool useSortingOrder;

    /// <summary>Shows a toggle for each page.</summary>
    public bool usePageGroup = true;

    public int belowOrder = 1;
    public int topOrder = 2;
    public ScrollView? scroll;
    public Button? leftButton;
    public Button? rightButton;
    public Toggle? pageButtonPrefab;
    public ToggleGroup? pageGroup;
    public RectTransform? contentForPageButton;
    public float speedSnap = 20;

    /// <summary>Seconds without a request before the sound plays again.</summary>
    public float soundPlayMinInterval = 0.1f;

    /// <summary>The owner plays its scroll sound.</summary>
    public GameEvent onPlaySound = new();

    [NotAuthored] public int currentPageIndex;

    private readonly List<ScrollPageItem> items = [];
    private readonly List<Toggle> pageToggles = [];
    private float[] distances = [];
    private bool isDragging;
    private bool goBack;
    private bool prepared;
    private double lastSoundTime = double.NegativeInfinity;

    public bool Initialized { get; private set; }

    public int ItemsCount => items.Count;

    private RectTransform Viewport => scroll!.Viewport;

    private RectTransform Content => scroll!.Content;

    /// <summary>Collects the pages below the content if it has none yet.</summary>
    public void Init(int goToPageIndex)
    {
        Initialized = true;
        scroll!.ShowsFocus = false;
        if (usePageGroup)
            contentForPageButton?.DestroyChildren();
        currentPageIndex = goToPageIndex;
        if (items.Count == 0)
            foreach (var child in Content.Children)
                if (child.Get<ScrollPageItem>() is { } page)
                {
                    page.SetItemSetting(Viewport, topOrder, belowOrder);
                    items.Add(page);
                }
        prepared = false;
        if (Owner.IsActiveInHierarchy)
            Prepare();
    }

    /// <summary>A page that the next <see cref="Init"/> of an empty carousel collects.</summary>
    public ScrollPageItem InstantiateItem(ScrollPageItem template) => template.Copy(Content);

    public int GetItemIndex(ScrollPageItem item) => items.IndexOf(item);

    public void RemoveItemFromList(ScrollPageItem item) => RemoveItemFromList(items.IndexOf(item));

    /// <summary>The page itself is its owner's to destroy.</summary>
    public void RemoveItemFromList(int index)
    {
        if (index < 0 || index >= items.Count)
            return;
        items.RemoveAt(index);
        if (index < pageToggles.Count)
        {
            pageToggles[index].Owner.Destroy();
            pageToggles.RemoveAt(index);
        }
        // The page that followed the removed one has its place now.
        if (currentPageIndex >= items.Count)
            currentPageIndex = 0;
        ShowCurrentToggle();
        // It can lie in the middle at once, where no scrolling would light it.
        if (Owner.IsActiveInHierarchy)
            StartRoutine(Measure());
    }

    /// <summary>Stays while a page has the keys, which would be lost with it.</summary>
    /// <param name="isPingPongType">Turns round at the ends instead of starting anew.</param>
    public void GoToNextPage(bool isPingPongType)
    {
        if (items.Count < 2 || World.Module<PointerModule>() is { IsFocusByKeys: true, Focused: { } focused } && focused.Transform.IsBelow(Content))
            return;
        if (isPingPongType)
        {
            if (currentPageIndex >= items.Count - 1)
                goBack = true;
            else if (currentPageIndex <= 0)
                goBack = false;
            GoToItem(currentPageIndex + (goBack ? -1 : 1));
        }
        else
        {
            GoToItem((currentPageIndex + 1) % items.Count);
        }
    }

    public void GoToItem(int index)
    {
        currentPageIndex = index;
        ShowCurrentToggle();
    }

    public void OnValueChanged(Vector2 position)
    {
        foreach (var page in items)
        {
            if (useScale)
                page.UpdateScale();
            if (useAlpha)
                page.UpdateAlpha();
            if (useSortingOrder)
                page.UpdateSortingOrder();
        }
    }

    public void StartDrag() => isDragging = true;

    public void EndDrag()
    {
        if (isDragging)
            PlaySound(false);
        isDragging = false;
    }

    public void OnInitializePotentialDrag() => PlaySound(false);

    public void OnLeftClick() => Turn(-1, rightButton);

    public void OnRightClick() => Turn(1, leftButton);

    /// <summary>A request soon after another stays silent, whether that one was heard or not.</summary>
    public void PlaySound(bool ignoreInterval)
    {
        var now = World.Clock.Now;
        if (ignoreInterval || now - lastSoundTime > soundPlayMinInterval)
            onPlaySound.Invoke();
        lastSoundTime = now;
    }

    protected override void OnEnable()
    {
        if (Initialized && !prepared)
            Prepare();
    }

    protected override void OnFirstFrame()
    {
        if (initOnStart)
            Init(0);
    }

    protected override void OnFrame()
    {
        if (!Initialized || items.Count == 0)
            return;
        LeaveRoomAtEnds();
        if (isDragging)
            FollowFinger();
        else
            Snap();
        if (!leftButton.Exists() || !rightButton.Exists())
            return;
        rightButton.Owner.SetActive(currentPageIndex < items.Count - 1);
        leftButton.Owner.SetActive(currentPageIndex > 0);
    }

    private void Prepare()
    {
        if (items.Count == 0)
        {
            Owner.SetActive(false);
            return;
        }
        StartRoutine(Measure());
        pageToggles.Clear();
        if (usePageGroup && pageButtonPrefab.Exists())
            for (var i = 0; i < items.Count; i++)
            {
                var toggle = pageButtonPrefab.Copy(contentForPageButton);
                toggle.SetWithoutEvent(i == currentPageIndex);
                toggle.Group = pageGroup;
                toggle.OnChange.Add(isOn => OnSwitchPageClick(toggle, isOn));
                pageToggles.Add(toggle);
            }
        prepared = true;
    }

    /// <summary>Pages have their places once the layout has settled twice.</summary>
    private IEnumerator Measure()
    {
        yield return Wait.FrameEnd;
        yield return Wait.FrameEnd;
        OnValueChanged(Vector2.Zero);
        UpdateDistances();
    }

    /// <summary>So that the first and the last page can stand in the middle, however wide the screen is.</summary>
    private void LeaveRoomAtEnds()
    {
        if (Content.Get<HorizontalLayout>() is not { } layout)
            return;
        var left = Math.Max(0, (Viewport.Size.X - ((RectTransform)items[0].Transform).Size.X) / 2);
        var right = Math.Max(0, (Viewport.Size.X - ((RectTransform)items[^1].Transform).Size.X) / 2);
        layout.Padding = layout.Padding with { X = left, Z = right };
    }

    private void UpdateDistances()
    {
        if (distances.Length != items.Count)
            distances = new float[items.Count];
        var middle = Viewport.Position.X;
        for (var i = 0; i < items.Count; i++)
            distances[i] = MathF.Abs(middle - items[i].Transform.Position.X);
    }

    private void FollowFinger()
    {
        UpdateDistances();
        var nearest = 0;
        for (var i = 1; i < distances.Length; i++)
            if (distances[i] <= distances[nearest])
                nearest = i;
        if (nearest == currentPageIndex)
            return;
        currentPageIndex = nearest;
        SwitchOnCurrentToggle();
    }

    private void Snap()
    {
        var target = 0f;
        if (currentPageIndex >= 0 && currentPageIndex < items.Count)
            target = Viewport.ToLocal(Content.Position).X - Viewport.ToLocal(items[currentPageIndex].Transform.Position).X;
        var at = Content.AnchoredPosition;
        var next = at.X + (target - at.X) * Math.Clamp(World.Clock.Delta * speedSnap, 0, 1);
        if (next != at.X)
            Content.AnchoredPosition = at with { X = next };
    }

    private void Turn(int step, Button? other)
    {
        other?.Owner.SetActive(true);
        var next = currentPageIndex + step;
        if (next < 0 || next >= items.Count)
            return;
        currentPageIndex = next;
        SwitchOnCurrentToggle();
    }

    private void OnSwitchPageClick(Toggle toggle, bool isOn)
    {
        PlaySound(false);
        if (isOn)
            currentPageIndex = pageToggles.IndexOf(toggle);
    }

    private void SwitchOnCurrentToggle()
    {
        if (currentPageIndex < pageToggles.Count)
            pageToggles[currentPageIndex].IsOn = true;
    }

    /// <summary>Silently: the page turned by itself.</summary>
    private void ShowCurrentToggle()
    {
        if (currentPageIndex >= 0 && currentPageIndex < pageToggles.Count)
            pageToggles[currentPageIndex].SetWithoutEvent(true);
    }
}
