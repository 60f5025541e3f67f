using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>The help texts of the tutorials, and values to author them with. Times are in seconds.</summary>
public sealed class TutorialSettings : DataAsset, ISettings
{
    public float abilityReloadTime = 10;
    public int botHipPointsOnFirstBattle = 100;
    public float buttonShowTime = 1;
    public float capturePointDestination = 25;
    public int enemyInitPosition = 10;
    public float firstPointDestination;
    public int idAbility = 2;
    public int idTankUpgradeEnemyBot = 1;
    public Vector3 playerPositionInSecondBattle;
    public float rankTutorialShowDelay = 4;
    public float secondPointDestination = 20;
    public int tutorialChestId = 37;
    public TutorialInfo[] tutorialInfoList = [];
    public float wellcomeDuration = 4;
    public SceneObject? worldMoveToPrefab;

    public TutorialInfo GetTutorialInfoByType(TutorialType type) => tutorialInfoList.First(info => info.type == type);
}
