using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>Lets the dog answer when it is touched. It is only heard where it is seen.</summary>
public sealed class LobbyDogAnimationHandler : DIBehaviour
{
    private const float SecondsToStand = 0.4f;
    private const float SecondsToSit = 2;

    [Inject] private readonly IDialogsService dialogsService = null!;

    private bool isAnswering;

    private bool IsCovered => dialogsService.IsAnyOpen(
        static view => view is BaseViewController { ViewType: ViewType.Screen or ViewType.Dialog, ViewName: not (ViewName.LobbyScreen or ViewName.DogScreen) });

    public void DogBarks() => Play(UISoundType.LobbyDogBarks);

    public void DogHappyGrowl() => Play(UISoundType.DogHappyGrowl);

    public void Answer()
    {
        if (!isAnswering && Owner.IsActiveInHierarchy)
            StartRoutine(GetUpAndAnswer());
    }

    protected override void OnCreate()
    {
        // The scene can be looked at without the game.
        if (App.HasInstance)
            base.OnCreate();
    }

    protected override void OnDisable() => isAnswering = false;

    private IEnumerator GetUpAndAnswer()
    {
        if (Get<Animator>() is not { } body)
            yield break;
        isAnswering = true;
        var barks = URandom.visual.Range(0, 3) > 0;
        body.SetBool("Sits", false);
        body.SetTrigger(barks ? "Bark" : "Growl");
        yield return Wait.Seconds(SecondsToStand);
        if (barks)
            DogBarks();
        else
            DogHappyGrowl();
        yield return Wait.Seconds(SecondsToSit);
        body.SetBool("Sits", true);
        isAnswering = false;
    }

    private void Play(UISoundType sound)
    {
        if (!IsCovered)
            sound.Play();
    }
}
