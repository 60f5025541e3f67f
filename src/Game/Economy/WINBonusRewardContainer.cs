using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>A row of covered cards, one of which is free.</summary>
public sealed class WINBonusRewardContainer : DIBehaviour
{
    /// <summary>There once a card is open.</summary>
    public SceneObject? continueButton;

    public Label? rewardscCountText;
    public WINBonusRewardItem? itemPrefab;
    public SceneObject? container;

    /// <summary>Seconds between two cards.</summary>
    public float timeSpawnInterval = 0.5f;

    [Inject] private readonly ILocaleService localeService = null!;

    private readonly List<WINBonusRewardItem> items = [];
    private bool isAnyOpen;

    /// <summary>The first one, which is free, is open.</summary>
    public event Action? OnFirstOpened;

    public void Init(List<RewardPack> packs)
    {
        App.Inject(this);
        continueButton?.SetActive(false);
        container?.Transform.DestroyChildren();
        items.Clear();
        isAnyOpen = false;
        if (itemPrefab is null || container is null)
            return;
        foreach (var pack in packs)
        {
            var card = itemPrefab.Copy(container.Transform);
            card.mainContent?.SetActive(false);
            card.Init(pack);
            items.Add(card);
        }
        rewardscCountText.Write(localeService.Format("ids_bonus_rewards", 1));
        StartRoutine(Reveal());
    }

    /// <summary>Turns over what the player didn't take.</summary>
    /// <returns>False when nothing was left to turn.</returns>
    public bool OnOpenOthers()
    {
        UISoundType.BonusRewardOpenOthers.Play();
        continueButton?.SetActive(true);
        return items.Count(static card => card.OpenFailItem()) > 0;
    }

    public void OnSetViewAdOthers()
    {
        UISoundType.BonusRewardOpenOthers.Play();
        continueButton?.SetActive(true);
        if (!isAnyOpen)
            OnFirstOpened?.Invoke();
        isAnyOpen = true;
        // The choice is made.
        rewardscCountText.Write(localeService.GetString("ids_bonus_rewards_title"));
        foreach (var card in items)
            card.ShowAdImage();
    }

    /// <summary>Goes on showing the cards when the player comes back from another view.</summary>
    protected override void OnEnable() => StartRoutine(Reveal());

    private IEnumerator Reveal()
    {
        foreach (var card in items.ToArray())
        {
            if (card.mainContent is { IsActive: true })
                continue;
            card.InitView();
            card.OnOpenCurrent += opened => opened.Get<WINBonusRewardItem>()?.SetInteractable(false);
            card.OnSetViewAdOthers += OnSetViewAdOthers;
            yield return Wait.Seconds(timeSpawnInterval);
        }
    }
}
