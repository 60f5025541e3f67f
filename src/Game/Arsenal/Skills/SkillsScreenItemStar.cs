using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Arsenal;

/// <summary>A star that is earned or still to be earned.</summary>
public sealed class SkillsScreenItemStar : DIBehaviour
{
    public Image? emptyIcon, fillIcon;

    public void SetStatus(bool active)
    {
        fillIcon.SafeGetSceneObject().SafeSetActive(active);
        emptyIcon.SafeGetSceneObject().SafeSetActive(!active);
    }
}
