using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Economy;

/// <content>The ways to roll without knowing the target's place: for a time, or until told.</content>
public sealed partial class ListRoulette
{
    private const string EndlessRoutine = nameof(InfinityScrollAnimation);

    /// <summary>Below it the timed roll goes on slowly until its card has come.</summary>
    public float endSpeed = 10;

    /// <summary>Each frame's factor on the speed while the card to stop on isn't known.</summary>
    public float speedFactor = 1.5f;

    /// <summary>Seconds of the timed roll: before its fade, before it moves, at full speed, and between its two callbacks.</summary>
    public float preFadeDuration = 0.5f, pauseBeforeStart = 1, animationDuration = 1.5f, pauseBeforeEnd = 2.5f;

    /// <summary>Varies both speeds by up to a twentieth.</summary>
    public bool randomize = true;

    /// <summary>The item whose card the timed roll stops on; -1 for none.</summary>
    public int stopOnItemId = -1;

    /// <summary>Marks where the timed roll stops.</summary>
    public Transform? parent;

    /// <summary>Gets the card when the timed roll has stopped, before it completes.</summary>
    [NotAuthored] public Action<SceneObject>? OnAnimationPreComplete;

    private SceneObject? selectedItem;

    public void StartRoulette()
    {
        RandomizeMapList();
        StartRoutine(StartScrollAnimation());
    }

    public void StartInfinityRoulette() => StartRoutine(EndlessRoutine);

    /// <summary>Ends the endless roll with this card in the middle. Null for a card that isn't there.</summary>
    public Routine? StopOnItem(int index)
    {
        StopRoutines(EndlessRoutine);
        return index < 0 || index >= items.Count ? null : StartRoutine(StopOnItemAnimation(items[index].Transform));
    }

    private IEnumerator InfinityScrollAnimation()
    {
        LayOut();
        yield return canvasGroup?.TweenAlpha(1, fadeDuration);
        while (true)
        {
            Move(startSpeed * Time.Delta);
            yield return null;
        }
    }

    private IEnumerator StopOnItemAnimation(Transform card)
    {
        while (true)
        {
            var before = card.LocalPosition.X;
            Move(startSpeed * Time.Delta, ticks: false);
            var after = card.LocalPosition.X;
            if (before >= 0 && after <= 0)
            {
                Move(after, ticks: false);
                yield break;
            }
            yield return null;
        }
    }

    private IEnumerator StartScrollAnimation()
    {
        LayOut();
        yield return Wait.Seconds(preFadeDuration);
        yield return canvasGroup?.TweenAlpha(1, fadeDuration);
        yield return Wait.Seconds(pauseBeforeStart);
        if (randomize)
            (startSpeed, endSpeed) = (startSpeed * (2 - URandom.core.Range(0.95f, 1.05f)), endSpeed * (2 - URandom.core.Range(0.95f, 1.05f)));
        var goal = parent?.LocalPosition.X ?? 0;
        for (var time = 0f; startSpeed > 0;)
        {
            selectedItem ??= items.Find(card => card.Get<CaseListItem>()?.chestItem?.itemId == stopOnItemId);
            Move(startSpeed * Time.Delta);
            time += Time.Delta;
            if (time >= animationDuration)
                startSpeed = selectedItem is { } card ? startSpeed - SlowDown(startSpeed, card.Transform.LocalPosition.X, goal)
                    : startSpeed > endSpeed ? startSpeed * speedFactor : startSpeed;
            yield return null;
        }
        OnAnimationPreComplete?.Invoke(selectedItem!);
        yield return Wait.Seconds(pauseBeforeEnd);
        OnAnimationComplete?.Invoke(selectedItem!);
    }

    /// <summary>What a frame takes from the speed: little while the card is far, more the nearer it is.</summary>
    private float SlowDown(float speed, float card, float goal)
    {
        if (speed > endSpeed)
            return endSpeed / 70;
        var half = itemWidth / 2;
        var gap = Step / 2;
        if (goal <= card - half - gap || goal >= card + half + gap)
            return speed >= 500 ? endSpeed / 1000 : 0;
        if (speed >= 2000)
            return endSpeed / 800;
        if (goal <= card || goal >= card + half)
            return endSpeed / (speed < 200 ? 450 : 200);
        return speed >= 200 ? endSpeed / 50 : 2 * endSpeed / (card + half - goal);
    }
}
