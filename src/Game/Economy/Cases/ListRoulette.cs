using System.Collections;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>A strip of cards that rolls from right to left, around and around, and stops on one of them.</summary>
public sealed partial class ListRoulette : DIBehaviour
{
    private const int Swaps = 100;

    /// <summary>A card comes to rest off the middle by a share of its width between these.</summary>
    private const float LeastRest = 0.05f, MostRest = 0.4f;

    /// <summary>Reference pixels, of a card and between two.</summary>
    public float itemWidth = 1024, itemSpace = 200;

    /// <summary>Sets how far to the left cards are still there.</summary>
    public int itemsOnScreen = 4;

    /// <summary>Reference pixels a second.</summary>
    public float startSpeed = 300;

    public float fadeDuration = 0.33f;
    public CanvasGroup? canvasGroup;

    /// <summary>Played for each card that passes the middle.</summary>
    public AudioClip? tickSound;

    [NotAuthored] public List<SceneObject> items = [];

    /// <summary>Gets the card that it stopped on.</summary>
    [NotAuthored] public Action<SceneObject>? OnAnimationComplete;

    private float Step => itemWidth + itemSpace;

    private float LeftEdge => Step * (itemsOnScreen / -2);

    /// <summary>Takes the cards onto the strip, those that roll by more often with copies.</summary>
    internal void Fill(IReadOnlyList<CaseListItem> cards)
    {
        items = [.. cards.Select(static card => card.Owner)];
        var copies = new List<(CaseListItem Card, int Count)>();
        foreach (var card in cards)
        {
            // It would look dead without its light.
            card.button?.Enabled = false;
            card.Transform.SetParent(Transform, keepWorldPlace: false);
            copies.Add((card, Math.Max(1, (int)MathF.Round((card.chestItem?.rouletteWeight ?? 0) / 100 * itemsOnScreen)) - 1));
        }
        itemsOnScreen = Math.Max(itemsOnScreen, copies.Sum(static one => one.Count));
        foreach (var (card, count) in copies)
        {
            for (var i = 0; i < count; i++)
            {
                var copy = card.Copy(Transform);
                copy.chestItem = card.chestItem;
                items.Add(copy.Owner);
            }
        }
    }

    public void RandomizeMapList() => RandomizeMapList(items);

    public static void RandomizeMapList(List<SceneObject> list)
    {
        for (var i = 0; i < Swaps; i++)
        {
            var (a, b) = (URandom.core.Range(0, list.Count), URandom.core.Range(0, list.Count));
            (list[a], list[b]) = (list[b], list[a]);
        }
    }

    /// <summary>Rolls by so many cards at least, and stops with the target near the middle.</summary>
    /// <param name="scrollCount">Cards.</param>
    /// <param name="targetIndex">In <see cref="items"/>.</param>
    /// <param name="speedCurve">Factor on the speed over the share of the way, above 0 before its end.</param>
    public IEnumerator ScrollToItemAnimation(int scrollCount, int targetIndex, Curve speedCurve)
    {
        LayOut();
        var way = WayTo(scrollCount, targetIndex);
        yield return canvasGroup?.TweenAlpha(1, fadeDuration);
        for (var offset = 0f; offset < way;)
        {
            var move = Math.Min(startSpeed * Time.Delta * speedCurve.Evaluate(offset / way), way - offset);
            offset += move;
            Move(move);
            yield return null;
        }
        OnAnimationComplete?.Invoke(items[targetIndex]);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        canvasGroup?.Alpha = 0;
    }

    private float WayTo(int scrollCount, int targetIndex)
    {
        var cards = Math.Max(0, scrollCount);
        cards += (((targetIndex - cards) % items.Count) + items.Count) % items.Count;
        var rest = URandom.core.Range(LeastRest, MostRest) * itemWidth;
        return (Step * cards) + LeftEdge + (Step * items.Count) + (URandom.core.value > 0.5f ? rest : -rest);
    }

    private void LayOut()
    {
        for (var i = 0; i < items.Count; i++)
        {
            var rect = (RectTransform)items[i].Transform;
            rect.LocalPosition = new Vector3(LeftEdge + (Step * i), 0, 0);
            rect.LocalScale *= itemWidth / rect.Size.X;
        }
    }

    private void Move(float way, bool ticks = true)
    {
        var edge = LeftEdge;
        foreach (var card in items)
        {
            var at = card.Transform.LocalPosition;
            if (at.X <= edge)
            {
                // One short of a whole turn, or rounding could leave it where it was.
                at.X += (Step * items.Count) - 1;
                if (ticks)
                    UISoundType.ListRouletteTick.Play(tickSound);
            }
            card.Transform.LocalPosition = at with { X = at.X - way };
        }
    }
}
