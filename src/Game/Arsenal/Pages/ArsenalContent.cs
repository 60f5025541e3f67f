using System.Collections;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Arsenal;

/// <summary>A page of the arsenal: a shelf with all things of one class, the ranks that open them from left to right.</summary>
public abstract class ArsenalContent : DIBehaviour
{
    /// <summary>For what is worn nowhere: cards ask for a class of clothes.</summary>
    protected const int NoSkin = (int)SkinClass.Glasses;

    // What was destroyed must be gone before new things come, or the two mix.
    private const float SecondsToClear = 0.09f;

    public ScrollView? scrollrect;
    public RectTransform? content;
    public SceneObject? loadingText, emptyListObject;

    /// <summary>Stands at the end of every list.</summary>
    public SceneObject? comingSoonObject;

    private IEnumerator? listing;
    private Routine? listingRoutine;

    /// <summary>Not all cards are there yet.</summary>
    public bool IsListing => listing is not null;

    /// <summary>What the player sees of a rank's things, by the id of the rank.</summary>
    protected delegate List<ItemRecord> ItemsOfRank(int rank);

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        loadingText.SafeSetActive(false);
        Subscribe(NotificationType.NewItemsChanged, (_, _) => MarkNewItems());
        MarkNewItems();
    }

    protected override void OnEnable()
    {
        // The page was left before its list was complete.
        if (listing is not null)
            listingRoutine = StartRoutine(listing);
    }

    protected abstract void MarkNewItems();

    /// <summary>Takes the place of the present list.</summary>
    /// <param name="group">Holds the cards of a rank.</param>
    /// <param name="itemsOfRank">What is listed.</param>
    /// <param name="sorting">Of the things of one rank.</param>
    /// <param name="skinClass">A <see cref="SkinClass"/>, or <see cref="NoSkin"/>.</param>
    /// <param name="makeFirst">Makes what stands before all cards.</param>
    protected void List(ArsenalRankContainerItem? group, ItemsOfRank itemsOfRank, SortingType sorting, int skinClass = NoSkin, Action<RectTransform>? makeFirst = null)
    {
        listingRoutine?.Stop();
        listing = FillList(group, itemsOfRank, sorting, skinClass, makeFirst);
        if (Owner.IsActiveInHierarchy)
            listingRoutine = StartRoutine(listing);
    }

    private IEnumerator FillList(ArsenalRankContainerItem? group, ItemsOfRank itemsOfRank, SortingType sorting, int skinClass, Action<RectTransform>? makeFirst)
    {
        if (content is null || group is null)
            yield break;
        Dispatch(NotificationType.ArsenalResetToggle);
        emptyListObject.SafeSetActive(false);
        loadingText.SafeSetActive(true);
        if (content.ChildCount > 0)
        {
            Clear(content);
            yield return Wait.Seconds(SecondsToClear);
        }
        loadingText.SafeSetActive(false);
        // Also ends what the wheel began.
        scrollrect?.NormalizedPosition = Vector2.Zero;
        var ranks = DBManager.playerRankTable.Select(rank => (rank.id, Items: itemsOfRank(rank.id))).Where(rank => rank.Items.Count > 0).ToList();
        if (!ranks.Exists(rank => rank.Items.Exists(item => !item.isHidden)))
        {
            emptyListObject.SafeSetActive(true);
            listing = null;
            yield break;
        }
        makeFirst?.Invoke(content);
        foreach (var (rank, items) in ranks)
            yield return group.Copy(content).Init(items, rank, sorting, SortingOrderType.A_Z, skinClass);
        comingSoonObject?.Copy(content);
        ShowNews(content);
        listing = null;
    }

    /// <summary>
    /// Scrolls to what is new, since a mark may have led the player to this list. New things that the player owns come first, unless he wears them.
    /// </summary>
    private void ShowNews(RectTransform content)
    {
        var user = UserDBManager.user.Current;
        if (scrollrect is null || scrollrect.IsDragging || !user.isMetaTutorialFinished)
            return;
        var news = user.NewUnlockedItems;
        Canvas.LayOutNow();
        var newest = content.Owner.GetAllInChildren<ArsenalItem>().Where(card => card.ItemRecord is { id: var id } && news.Contains(id))
            .MaxBy(static card => !card.IsEquiped && UserDBManager.userInventory.HasItem(card.ItemRecord!.id));
        if (newest is { ItemRecord: { } item } && newest.CurrentVisiblityType != ArsenalItem.VisiblityType.Fully)
            Dispatch(NotificationType.ArsenalScrollToItem, new NotificationParams(item.id));
    }

    private static void Clear(RectTransform content)
    {
        foreach (var child in content.Children.ToArray())
        {
            if (child.Get<ArsenalRankContainerItem>() is { } group)
                group.Clear();
            else
                child.Owner.Destroy();
        }
    }
}
