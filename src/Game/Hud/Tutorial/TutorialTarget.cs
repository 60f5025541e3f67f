/*
 * Raises and lays down a practice target, switching its marker, colliders and death listener
 * together with the tilt. The first frame lays it down, ActivateTarget raises it, and a death lays
 * it down again before OnTargetDestroyed passes its number on to listeners such as
 * TutorialTargetsManager.
 */
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>A target that lies flat until its lesson comes.</summary>
public sealed class TutorialTarget : DIBehaviour
{
    /// <summary>Seconds to stand up or lie down.</summary>
    private const float TiltTime = 0.5f;

    [Authored] private int number = 0;

    /// <summary>The part that tilts.</summary>
    public SceneObject? targetObject;

    /// <summary>Degrees about x at which it lies.</summary>
    public float startAngle = 90;

    public ShootTargetBehaviour? targetBehaviour;
    public List<Collider> colliders = [];

    /// <summary>Shown while it is to be hit.</summary>
    public SceneObject? tagetEffect;

    private bool isActivated;

    public event Action<int>? OnTargetDestroyed;

    public int Number => number;

    public void ActivateTarget()
    {
        UISoundType.TutorialBattleTargetActivate.Play();
        SetActiveTargetEffect(true);
        SetEnableCollider(true);
        // Without the check on isActivated, a second activation would add OnDie twice and report
        // one death two times.
        if (targetBehaviour is not null && !isActivated)
            targetBehaviour.OnDie += OnDie;
        isActivated = true;
        Tilt(0);
    }

    public void DeactivateTarget()
    {
        UISoundType.TutorialBattleTargetDeactivate.Play();
        SetActiveTargetEffect(false);
        SetEnableCollider(false);
        if (targetBehaviour is not null)
            targetBehaviour.OnDie -= OnDie;
        isActivated = false;
        Tilt(startAngle);
    }

    public void DeactivateTargetWithDelay() => CallLater(DeactivateTarget, 0.5f);

    public void SetActiveTargetEffect(bool isShown) => tagetEffect?.SetActive(isShown);

    public void SetEnableCollider(bool isEnabled)
    {
        foreach (var collider in colliders)
            collider.Enabled = isEnabled;
    }

    /// <summary>
    /// Undoes any activation made earlier, so a lesson has to raise the target after its first
    /// frame.
    /// </summary>
    protected override void OnFirstFrame() => DeactivateTarget();

    private void OnDie()
    {
        // Comes before the event, so that a listener may raise the target again at once without it
        // being laid down afterwards.
        DeactivateTarget();
        OnTargetDestroyed?.Invoke(number);
    }

    private void Tilt(float angle)
    {
        if (targetObject?.Transform is { } tilting)
            tilting.TweenAngles(tilting.LocalAngles with { X = angle }, TiltTime);
    }
}
