using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>For a mark of the last picture's animation.</summary>
public sealed class TutorialRewardSound : DIBehaviour
{
    public void OnGetRewardSound() =>
        UISoundType.TutorialBattleRewardSound.Play();
}
