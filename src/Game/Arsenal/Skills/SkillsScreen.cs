using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>What the player can learn for good.</summary>
public sealed class SkillsScreen : BaseViewController
{
    public SkillsScreenItem? skillsItemPrefab;
    public SceneObject? skillsItemsContainer;

    [Inject] private readonly PlayerSkillsSettings playerSkillsSettings = null!;

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        StartRoutine(ListSkills());
    }

    private IEnumerator ListSkills()
    {
        for (var i = 0; i < playerSkillsSettings.SkillsCount; i++)
        {
            skillsItemPrefab?.Copy(skillsItemsContainer?.Transform).InitSkillItem(i);
            yield return Wait.FixedStep;
        }
    }
}
