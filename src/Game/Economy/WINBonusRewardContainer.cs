using System.Collections;
using System.Globalization;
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
    public float timeSpawnInterval = 0.2f;

    [Inject] private readonly ILocaleService localeService = null!;

    private readonly List<WINBonusRewardItem> items = [];

    public void Init(List<RewardPack> packs)
    {
        App.Inject(this);
        continueButton?.SetActive(false);
        foreach (var card in items)
            card.Owner.Destroy();
        items.Clear();
        if (itemPrefab is null || container is null)
            return;
        foreach (var pack in packs)
        {
            var card = itemPrefab.Copy(container.Transform);
            card.Init(pack);
            card.Opened += OnOpened;
            items.Add(card);
        }
        rewardscCountText.Write(string.Format(CultureInfo.InvariantCulture, localeService.GetString("ids_bonus_rewards"), "1"));
        StartRoutine(Reveal());
    }

    private IEnumerator Reveal()
    {
        foreach (var card in items.ToArray())
        {
            card.InitView();
            yield return Wait.Seconds(timeSpawnInterval);
        }
    }

    /// <summary>From the second on, each costs an advertisement.</summary>
    private void OnOpened()
    {
        UISoundType.BonusRewardOpenOthers.Play();
        continueButton?.SetActive(true);
        foreach (var card in items)
            card.ShowAdImage();
    }
}
