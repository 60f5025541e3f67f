using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>
/// A covered card with a small reward, which the player gets by opening it. Cards left unopened are turned over in the end.
/// </summary>
public sealed class WINBonusRewardItem : DIBehaviour
{
    public string clip_FadeIn = "", clip_Idle = "", clip_Open = "";

    /// <summary>The whole card; hidden until its turn.</summary>
    public SceneObject? mainContent;

    public BonusRewardItem? view;
    public Button? button;

    /// <summary>Tells a card that was opened from one that was missed.</summary>
    public Image? cover;

    public Color BGSelectColor = Color.White, BGUnselectColor = Color.White;

    /// <summary>Opening it costs an advertisement.</summary>
    public SceneObject? viewAdImage;

    public SceneObject? openFX, failFX, FXContainer;

    [Inject] private readonly IAdvertisementService advertisementService = null!;
    [Inject] private readonly GameSettings gameSettings = null!;

    private ClipPlayer? player;
    private RewardPack currentPack;
    private bool isOpen, isMissed;

    public event Action<SceneObject>? OnOpenCurrent;

    /// <summary>From now on each of the others costs an advertisement.</summary>
    public event Action? OnSetViewAdOthers;

    public void Init(RewardPack pack)
    {
        viewAdImage?.SetActive(false);
        currentPack = pack;
        SetInteractable(true);
        view?.Init(pack);
    }

    public void InitView()
    {
        UISoundType.BonusRewardShow.Play();
        mainContent?.SetActive(true);
        player = mainContent?.Get<ClipPlayer>();
        Play(clip_FadeIn);
        StartRoutine(PlayLater(clip_Idle, player?.Find(clip_FadeIn)?.Length ?? 0));
    }

    public void OnClickButton()
    {
        if (isOpen || isMissed)
            return;
        if (viewAdImage is { IsActive: true })
            advertisementService.ShowVideoAd(AdvertisementType.OpenCandy, null, OnAdFinished);
        else
            OpenItem();
    }

    public void OnAdFinished(AdvertisementType type, AdvertisementResult result)
    {
        if (type != AdvertisementType.OpenCandy || result != AdvertisementResult.FINISHED)
            return;
        if (this.Exists())
            OpenItem();
        else // The match's end took the card away while its price was paid.
            Grant();
    }

    /// <summary>Shows what the player didn't take.</summary>
    /// <returns>False when the player has taken it.</returns>
    public bool OpenFailItem()
    {
        if (isOpen || isMissed)
            return false;
        isMissed = true;
        viewAdImage?.SetActive(false);
        cover?.Color = BGUnselectColor;
        SetInteractable(false);
        Play(clip_Open);
        return true;
    }

    public void ShowAdImage()
    {
        if (!isOpen)
            viewAdImage?.SetActive(true);
    }

    public void SetInteractable(bool isInteractable) => button?.Enabled = isInteractable;

    /// <summary>The opening clip calls it when the card has turned.</summary>
    public void SpawnFX()
    {
        if (FXContainer is not null)
            (isOpen ? openFX : failFX)?.Copy(FXContainer.Transform);
    }

    /// <summary>Something that filled the screen, as a case, may have hidden the card while it moved.</summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        player?.Finish();
        if (!isOpen && !isMissed)
            Play(clip_Idle);
    }

    private void OpenItem()
    {
        if (isOpen || isMissed)
            return;
        isOpen = true;
        viewAdImage?.SetActive(false);
        OnOpenCurrent?.Invoke(Owner);
        cover?.Color = BGSelectColor;
        Play(clip_Open);
        UISoundType.BonusRewardOpenCurrent.Play();
        SetInteractable(false);
        if (currentPack.IsNone)
            return;
        Grant();
        OnSetViewAdOthers?.Invoke();
    }

    private void Grant() => UserDBManager.SaveTogether(() => RewardPacks.Grant(currentPack, gameSettings));

    private void Play(string clip) => player?.Play(clip);

    private IEnumerator PlayLater(string clip, float seconds)
    {
        yield return Wait.Seconds(seconds);
        if (!isOpen && !isMissed)
            Play(clip);
    }
}
