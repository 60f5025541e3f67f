using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>
/// Held, by a finger or its key, it opens rows of emoticons. The one that the pointer is on at the end is shown to everybody.
/// </summary>
public sealed class EmoticonsPopup : CharacterMonitor, IPointerDown, IPointerUp
{
    private const float Faint = 0.5f;

    /// <summary>Seconds that are too short to choose in.</summary>
    private const float Tap = 0.3f;

    public CanvasGroup? contentCommon;
    public CanvasGroup? contentRare;
    public CanvasGroup? contentEpic;

    /// <summary>Its first child holds the picture, its <see cref="CanvasGroup"/> dims it.</summary>
    public SceneObject? emoticonButtonTemplate;

    /// <summary>Shows the player the emoticon that the others see over the player's character.</summary>
    public Image? sentFace;

    [Inject] private readonly ILocaleService localeService = null!;

    private Sprite? plainFace;

    private readonly (CanvasGroup? Row, ItemRarity Rarity)[] rows = new (CanvasGroup?, ItemRarity)[3];
    private bool isHeldByFinger, isOpen;
    private double openedAt;

    public void OnPointerDown(PointerEvent pointer)
    {
        isHeldByFinger = true;
        SetActiveContent(true);
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (!isHeldByFinger)
            return;
        if (pointer.IsClickCancelled)
            SetActiveContent(false);
        else
            Choose();
        Owner.GetInParents<VirtualControlsManager>()?.Keys?.EndEmoticons();
    }

    protected override void OnAppInitialized()
    {
        (rows[0], rows[1], rows[2]) = ((contentCommon, ItemRarity.Common), (contentRare, ItemRarity.Rare), (contentEpic, ItemRarity.Epic));
        SetActiveContent(false);
        base.OnAppInitialized();
    }

    protected override void OnAttachCharacter(SceneObject? character)
    {
        if (character is null)
            return;
        foreach (var (row, rarity) in rows)
            FillContent(row, rarity);
    }

    protected override void Listen(SceneObject character, EventListener ears)
    {
        base.Listen(character, ears);
        ears.Hear(character, CharacterEvents.ShowEmoticons, OnKey);
        ears.Hear(character, CharacterEvents.DropEmoticons, () => SetActiveContent(false));
    }

    protected override void OnDisable()
    {
        if (isOpen)
            Choose();
        base.OnDisable();
    }

    /// <summary>What the pointer is on stands out.</summary>
    protected override void PoolUpdate()
    {
        if (!isOpen)
            return;
        var isOnRows = false;
        foreach (var (row, _) in rows)
            isOnRows |= row is not null && IsUnderPointer(row.Transform);
        foreach (var (row, _) in rows)
            for (var i = 0; i < (row?.Transform.ChildCount ?? 0); i++)
                if (row!.Transform.GetChild(i) is var button && button.Owner.Get<CanvasGroup>() is { } group)
                    group.Alpha = isOnRows && !IsUnderPointer(button) ? Faint : 1;
    }

    private void OnKey(bool isHeld)
    {
        if (isHeld)
            SetActiveContent(true);
        else if (isOpen)
            Choose();
    }

    private void SetActiveContent(bool isShown)
    {
        isOpen = isShown;
        if (isShown)
            openedAt = Time.Now;
        isHeldByFinger &= isShown;
        foreach (var (row, _) in rows)
        {
            row?.Alpha = isShown ? 1 : 0;
            row?.Owner.SetActive(isShown);
        }
    }

    private void FillContent(CanvasGroup? row, ItemRarity rarity)
    {
        if (row is null || emoticonButtonTemplate is null || EmoticonsData.Instance.GetEmoticonsByType(rarity) is not { } emoticons)
            return;
        row.Transform.DestroyChildren();
        foreach (var emoticon in emoticons)
            emoticonButtonTemplate.Copy(row.Transform).Transform.GetChild(0).Owner.Get<Image>()?.Sprite = emoticon.icon;
    }

    private void Choose()
    {
        var choice = FindChoice();
        SetActiveContent(false);
        // Death closes the rows. The others would see the emoticon over the body, and still in the next life.
        if (!Character.Exists() || Character.Get<CharacterLocomotion>() is { IsDead: true })
            return;
        if (choice is { } face)
        {
            NamedEvents.Execute(Character, CharacterEvents.PlayerPlaying, PlayerPlayingEvent.Emoticon, face);
            ShowSent(EmoticonsData.Instance.GetEmoticonsByType(face.Rarity)?[face.Index].icon);
        }
        else if (Time.Since(openedAt) < Tap)
        {
            // The button was only tapped, which shows the emoticons too briefly to choose: tell that it must be held.
            NamedEvents.Execute(NamedEvents.Global, TextAnnouncer.AnnouncerSays, localeService.GetString("ids_emoticon_hint"), 1.5f);
        }
    }

    private void ShowSent(Sprite? face)
    {
        if (sentFace is null || face is null)
            return;
        plainFace ??= sentFace.Sprite;
        sentFace.Sprite = face;
        sentFace.Transform.TweenScale(2, 0.2f, Ease.OutBack);
        CancelCalls(ShowPlain);
        CallLater(ShowPlain, PlayerEmoticons.SecondsSeen);
    }

    private void ShowPlain()
    {
        sentFace?.Sprite = plainFace;
        sentFace?.Transform.TweenScale(1, 0.2f);
    }

    private EmoticonPlayerPlayEventView.Params? FindChoice()
    {
        foreach (var (row, rarity) in rows)
            for (var i = 0; i < (row?.Transform.ChildCount ?? 0); i++)
                if (IsUnderPointer(row!.Transform.GetChild(i)))
                    return new EmoticonPlayerPlayEventView.Params(rarity, i);
        return null;
    }

    private static bool IsUnderPointer(Transform thing) => ((RectTransform)thing).ContainsScreenPoint(Input.PointerPosition);
}
