using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Hud;

/// <summary>The first battle: one player, no clock. The level's own script leads the player through it and ends it.</summary>
public sealed class TutorialGameMode : BaseGameMode
{
    private const int Team = 1;

    [Authored] private TutorialManager? manager = null;

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.GameScreen, ViewCreationOptions.DisplayWithoutAnimation));
        World.Find<GameScreen>()?.TimerGroup?.SetActive(false);
    }

    protected override int ChooseTeam(Player player) => Team;

    /// <summary>Every player fights the first battle with the same weapons.</summary>
    protected override PlayerGameInfo MakeRecord(Player player, int team)
    {
        var info = base.MakeRecord(player, team);
        var weapons = new int[(int)WeaponClass.Count];
        foreach (var weapon in gameSettings.TutorialWeapons)
            if (weapon.weapon is { } level && weapons[(int)weapon.weaponClass] == 0)
                weapons[(int)weapon.weaponClass] = level.id;
        info.FillWeaponsFromObjects(weapons, [.. info.idWeaponGrenadeUpgrades]);
        return info;
    }

    protected override void SpawnBots() { }

    protected override void OnGameStart() => manager?.InitTutorial();

    protected override void OnGameEnd()
    {
        foreach (var info in playerGameInfos)
            DestroyCharacter(info);
        Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.GameScreen, false));
    }
}
