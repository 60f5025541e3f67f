using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>The help texts of the tutorials.</summary>
public sealed class TutorialSettings : DataAsset, ISettings
{
    public TutorialInfo[] tutorialInfoList = [];

    public TutorialInfo GetTutorialInfoByType(TutorialType type) => tutorialInfoList.First(info => info.type == type);
}
