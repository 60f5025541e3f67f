using Sixfold.Engine;

namespace Sixfold.Game.Economy;

/// <summary>Shows the case that a won match brought, on the card that is made for it.</summary>
public sealed class WINBonusCaseContainer : Component
{
    public SceneObject? container;
    public List<WINCaseMiniPreview> cases = [];

    public WINCaseMiniItem? Shown { get; private set; }

    /// <param name="caseId">Of the case's record; one without a card shows nothing.</param>
    public void Init(int caseId)
    {
        if (container is null || cases.Find(one => one.caseId == caseId)?.prefab is not { } prefab)
            return;
        Shown = prefab.Copy(container.Transform);
        Shown.Init(caseId);
    }
}
