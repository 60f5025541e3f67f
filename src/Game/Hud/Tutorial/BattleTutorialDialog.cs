using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>Tells the lessons of the first battle one after the other, and takes the player out when they are over.</summary>
public sealed class BattleTutorialDialog : BaseViewController, IMatchView
{
    public StepInfoItem? stepInfoItemPrefab;

    /// <summary>Takes in the cards.</summary>
    public SceneObject? infoParent;

    public SceneObject? endScreen;

    /// <summary>Points at what lies outside the view.</summary>
    public SceneObject? highlightObject;

    public List<TutorialStep> allSteps = [];
    public SceneObject? completeTutorialButton;

    [Inject] private readonly INetService netService = null!;
    [Inject] private readonly ILocaleService localeService = null!;

    private TutorialStep? currentStep;
    private StepInfoItem? inProgressInfo, doneInfo, hideInfo;

    bool IMatchView.IsOver => endScreen is { IsActive: true };

    /// <param name="data">A step's number and the control that it is about, or null.</param>
    public override void InitWithData(object? data)
    {
        base.InitWithData(data);
        if (data is object?[] and [int number, var link, ..])
            InitStepView(number, link as Transform);
    }

    public void InitStepView(int stepNumber, Transform? linkObject)
    {
        currentStep?.viewObject?.SetActive(false);
        currentStep = allSteps.Find(step => step.step == stepNumber);
        if (currentStep is null)
            return;
        if (hideInfo.Exists())
            hideInfo.Hide();
        doneInfo = inProgressInfo;
        doneInfo?.SetDone();
        hideInfo = doneInfo;

        inProgressInfo = stepInfoItemPrefab!.Copy(infoParent!.Transform);
        inProgressInfo.Owner.SetActive(true);
        WriteStep();
        inProgressInfo.SetInProgress();
        if (currentStep.viewObject is not { } view || linkObject is null)
            return;
        view.SetActive(true);
        view.Transform.Children[0].Position = linkObject.Position;
    }

    public void HideAllStepsViews()
    {
        foreach (var step in allSteps)
            step.viewObject?.SetActive(false);
    }

    public void CompleteTutorial()
    {
        UserDBManager.user.Current.isBattleTutorialFinished = true;
        UserDBManager.user.Current.Save();
        HideAllStepsViews();
        highlightObject?.SetActive(false);
        infoParent!.Transform.DestroyChildren();
        endScreen?.SetActive(true);
        // Its button needs the pointer.
        FightFocus.IsCovered = true;
    }

    /// <summary>The training can only be left for the lobby.</summary>
    public override void OnEscape() { }

    public override void OnEnter() => OnClose();

    public void OnClose()
    {
        UISoundType.DefaultButtonClick.Play();
        netService.LeaveRoom();
        StartRoutine(CloseInLobby());
    }

    private void WriteStep()
    {
        if (currentStep is null || !inProgressInfo.Exists())
            return;
        inProgressInfo.SetTitle(localeService.GetString(currentStep.title));
        inProgressInfo.SetDescription(localeService.GetString(currentStep.description));
    }

    /// <summary>Closes only in the lobby, so that the empty firing ground isn't seen once more.</summary>
    private IEnumerator CloseInLobby()
    {
        yield return Wait.Until(() => SceneIds.IsInLobby);
        CloseItself(instant: true);
    }

    protected override void OnDestroy()
    {
        FightFocus.IsCovered = false;
        base.OnDestroy();
    }

    protected override void OnAppInitialized()
    {
        completeTutorialButton?.SetActive(false);
        base.OnAppInitialized();
        endScreen?.SetActive(false);
        HideAllStepsViews();
        Subscribe(NotificationType.ChangeBatteTutorialView, (_, data) => InitWithData(data?.GetData));
        Subscribe(NotificationType.BattleTutorialFinished, (_, _) => CompleteTutorial());
        Subscribe(NotificationType.LanguageChanged, (_, _) => WriteStep());
    }
}
