/*
 * Queues playing events heard from the watched character and puts a badge or an emoticon for them
 * at the front of a list, with a sound. OnPlayingEvent only fills the queue; the routine
 * ShowEvents empties it in growing batches. While isEnable is set, that routine counts as running
 * and no second one is started. OnDisable resets queue, flag and list together.
 */
using System.Collections;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>Shows badges and emoticons as the player earns or gets them.</summary>
public sealed class PlayerPlayingEventsMonitor : CharacterMonitor
{
    private const float NewestSize = 260, OlderSize = 200;

    /// <summary>Holds the badges, the newest first.</summary>
    public SceneObject? _listContent;

    /// <summary>A <see cref="BadgeItem"/>.</summary>
    public SceneObject? badgePrefab;

    /// <summary>An <see cref="EmoticonPlayerPlayEventView"/>.</summary>
    public SceneObject? emoticonPrefab;

    public int _maxCount = 10;

    [Inject] private readonly ILocaleService _localeService = null!;

    private readonly Queue<(PlayerPlayingEvent Type, int Emoticon)> queueEvents = [];
    private bool isEnable;

    protected override void Listen(SceneObject character, EventListener ears)
    {
        base.Listen(character, ears);
        ears.Hear(character, CharacterEvents.PlayerPlaying, OnPlayingEvent);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        queueEvents.Clear();
        // A routine that ends midway wouldn't reach its own reset, and with the flag left up no
        // later event would start another.
        isEnable = false;
        _listContent?.Transform.DestroyChildren();
    }

    private void OnPlayingEvent(PlayerPlayingEvent eventType, object? data)
    {
        if (!IsActiveAndEnabled)
            return;
        // Data that isn't an int, null included, becomes 0, which MakeEntry takes for no emoticon.
        queueEvents.Enqueue((eventType, data as int? ?? 0));
        if (isEnable)
            return;
        isEnable = true;
        StartRoutine(ShowEvents());
    }

    /// <summary>The first comes at once and alone; the more there are, the more come together, so that the last isn't late.</summary>
    private IEnumerator ShowEvents()
    {
        for (var together = 1; queueEvents.Count > 0; together *= 2)
        {
            // Batches of 1, 2, 4 and so on: seven events queued at once are out after three
            // rounds, about a second after the first.
            for (var i = 0; i < together && queueEvents.TryDequeue(out var next); i++)
                Show(next.Type, next.Emoticon);
            yield return Wait.Seconds(0.5f);
        }
        isEnable = false;
    }

    private void Show(PlayerPlayingEvent type, int emoticon)
    {
        if (MakeEntry(type, emoticon) is { } entry)
        {
            // Arrange takes child 0 for the newest, so the move comes first.
            entry.Transform.MoveToBack();
            Arrange(entry.Transform.Parent!);
        }
        // Played even if no entry was made.
        if (GameSoundsData.Instance.TryGetPlayerPlayingEventSoundByType(type, out var sound) && sound.AudioClip is not null)
            AudioManager.PlayHere(sound.AudioClip);
    }

    private SceneObject? MakeEntry(PlayerPlayingEvent type, int emoticon)
    {
        if (_listContent is null)
            return null;
        if (BadgesData.Instance.GetBadgeByEventType(type) is { } badge && badgePrefab is not null)
        {
            var item = badgePrefab.Copy(_listContent.Transform).Get<BadgeItem>();
            item?.Init(badge.icon, _localeService.GetString(badge.localizedIdName), badge.rating, isDestroy: true);
            return item?.Owner;
        }
        if (emoticon == 0 || emoticonPrefab is null)
            return null;
        var picture = emoticonPrefab.Copy(_listContent.Transform);
        picture.Get<EmoticonPlayerPlayEventView>()?.Initialize(emoticon);
        return picture;
    }

    private void Arrange(Transform list)
    {
        // Runs from the end, so that removal can't shift places still to be visited. With 11
        // entries and a limit of 10, child 10 goes, child 0 gets 260 and the others 200.
        for (var i = list.ChildCount - 1; i >= 0; i--)
            if (i >= _maxCount)
                list.GetChild(i).Owner.Destroy();
            else
                ((RectTransform)list.GetChild(i)).SetSize(new Vector2(i == 0 ? NewestSize : OlderSize));
    }
}
