using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Economy;

/// <summary>
/// Lets a case that stands in a scene open, with a camera that moves up to it, when the bus asks for it.
/// Only for whoever builds on the game, which itself uses <c>CaseOpeningDialog</c>.
/// </summary>
public sealed class CaseOpeningAnimation : DIBehaviour
{
    public Animator? caseAnimator;
    public ClipPlayer? cameraAnimation;

    public void InitCaseOpeningAnimation()
    {
        caseAnimator?.Speed = 1;
        cameraAnimation?.Play("CaseCameraOpeningAnimationStart");
        caseAnimator?.SetTrigger("start");
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.StartCaseCameraAnimation, (_, _) => cameraAnimation?.Play("CaseCameraOpeningAnimation"));
        Subscribe(NotificationType.OnCaseCameraAnimationEnd, (_, _) => caseAnimator?.SetTrigger("open"));
        // Until then it stands still.
        caseAnimator?.Speed = 0;
        cameraAnimation?.Stop();
    }
}
