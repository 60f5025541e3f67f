using System.Collections;
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Lobby;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>The player's cases, capsules and keys, on a page each.</summary>
public sealed class StorageScreen : BaseViewController
{
    public ArsenalMenu? menu;
    public MenuPanelItem? caseTabButton, capsulesTabButton, keysTabButton;
    public RectTransform? caseContainer, capsulesContainer, keysContainer;

    /// <summary>Cases that are always there.</summary>
    public List<OfferCaseItem> permanentCasePrefabs = [];

    public List<CaseShopItem> caseItemPrefabs = [], capsuleItemPrefabs = [];
    public KeysADItem? keysADItemPrefab;
    public ShopItem? keysItemPrefab;

    public NewItemsNotification? casesNotification, capsulesNotification;

    /// <summary>Ends the pages of cases and capsules.</summary>
    public SceneObject? comingSoonObject;

    private readonly PageFilling filling = new();

    /// <param name="data">The <see cref="ArsenalMenuTab"/> to show; null for the first.</param>
    public override void InitWithData(object? data)
    {
        var tab = data is null ? caseTabButton : (ArsenalMenuTab)Convert.ToInt32(data, CultureInfo.InvariantCulture) switch
        {
            ArsenalMenuTab.Capsules => capsulesTabButton,
            ArsenalMenuTab.Keys => keysTabButton,
            _ => caseTabButton,
        };
        // The menu opens its first page by itself.
        menu?.ItemsData = [.. menu.ItemsData.OrderBy(page => page.Item != tab)];
    }

    public void LoadCasesItems() => filling.Start(this, caseContainer, page => AddCases(page, permanentCasePrefabs, caseItemPrefabs));

    public void LoadCapsulesItems() => filling.Start(this, capsulesContainer, page => AddCases(page, [], capsuleItemPrefabs));

    public void LoadKeysItems() => filling.Start(this, keysContainer, AddKeys);

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.NewItemsChanged, (_, _) => MarkNewItems());
        MarkNewItems();
    }

    private static void Refresh(RectTransform page)
    {
        foreach (var card in page.Owner.GetAllInChildren<CaseShopItem>())
            card.Init();
    }

    private void MarkNewItems() => NewItemMarks.Show(
        [casesNotification, capsulesNotification],
        item => DBManager.chestTable.GetRecordByItemId(item.id) is not { id: var box } ? null
            : capsuleItemPrefabs.Exists(card => card.caseId == box) ? capsulesNotification
            : casesNotification);

    /// <summary>One card in each step, so that a long page doesn't hold the game up.</summary>
    private IEnumerator AddCases(RectTransform page, List<OfferCaseItem> permanent, List<CaseShopItem> owned)
    {
        foreach (var template in permanent)
        {
            template.Copy(page).Init();
            yield return Wait.FixedStep;
        }
        // What the player can open comes first.
        foreach (var template in owned.OrderBy(static card => !card.CanBeOpened))
        {
            var card = template.Copy(page);
            card.OnCaseBuyed += () => Refresh(page);
            card.Init();
            yield return Wait.FixedStep;
        }
        comingSoonObject?.Copy(page);
        Canvas.LayOutNow();
    }

    private IEnumerator AddKeys(RectTransform page)
    {
        keysADItemPrefab?.Copy(page);
        yield return Wait.FixedStep;
        foreach (var exchange in ShopItemsData.Instance.keysItems)
        {
            keysItemPrefab?.Copy(page).Init(exchange);
            yield return Wait.FixedStep;
        }
        Canvas.LayOutNow();
    }
}
