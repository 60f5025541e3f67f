using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;

namespace Sixfold.Rehearsal;

/// <summary>Lets a scripted player fight bots of the first ranks, one against one, to tell how hard they are to beat.</summary>
public static class Duel
{
    /// <summary>Seconds after which nobody has won.</summary>
    private const float Longest = 60;

    /// <summary>The rifle that every player begins with.</summary>
    private const int PlayersGun = 15;

    private const int PlayersId = -1;

    /// <summary>Duels after which the bots are set anew by the player's form, as between matches.</summary>
    private const int Match = 12;

    /// <param name="count">How many duels.</param>
    /// <param name="skill">The player's.</param>
    /// <param name="seed">The same gives the same chances.</param>
    /// <param name="folders">Where the yard is, if not beside the program.</param>
    public static (int Wins, int Losses, float Seconds) Fight(int count, Skill skill, int seed = 1, params IEnumerable<string> folders)
    {
        var seconds = 0f;
        using var game = new RehearsalWorld("Yard", seed, folders: folders);
        var player = game.Enter(PlayersId, 0, PlayersGun, Vector3.Zero);
        if (player.Get<BehaviorTree>() is { } tree)
        {
            tree.Enabled = false;
            skill.Learn(tree);
        }
        var record = GameModeManager.CurrentGameMode!.playerGameInfos.First(static info => info.id == PlayersId);
        var (form, kills, deaths) = (0, 0, 0);
        for (var i = 0; i < count; i++)
        {
            if (i % Match == 0)
            {
                form = PlayerForm.After(form, record.killCount - kills, record.deathCount - deaths);
                (kills, deaths) = (record.killCount, record.deathCount);
                Network.Client.CurrentRoom!.PeoplesForm = form;
            }
            // Each duel is against another bot: their guns differ.
            var bot = game.Enter(-2 - i, 1, DBManager.weaponUpgradeTable.GetRandomIdWeaponUpgradeForBot(1, 3), new Vector3(0, 0, 10));
            Place(player, 1);
            Place(bot, -1);
            var start = Time.Now;
            while (IsAlive(player) && IsAlive(bot) && Time.Now - start < Longest)
                game.Step();
            seconds += Time.Since(start);
            if (!IsAlive(bot))
                record.AddKill(PlayersGun);
            if (!IsAlive(player))
                record.AddDeath();
            GameModeManager.CurrentGameMode!.RemoveGameInfo(-2 - i);
            game.Step();
        }
        return (record.killCount, record.deathCount, seconds / count);
    }

    private static bool IsAlive(SceneObject fighter) => fighter.Get<Health>()!.IsAlive();

    /// <summary>At his end of the yard, looking more or less to the other.</summary>
    private static void Place(SceneObject fighter, int side)
    {
        var place = new Vector3(URandom.core.Range(-7f, 7f), 0, side * URandom.core.Range(7f, 11f));
        var yaw = (side > 0 ? 0 : 180) + URandom.core.Range(-40f, 40f);
        var respawner = fighter.Get<CharacterRespawner>()!;
        (respawner.PositioningMode, respawner.ScheduleRespawnOnDeath) = (PositioningMode.None, false);
        fighter.Get<CharacterLocomotion>()!.Teleport(place, Angles.ToRotation(new Vector3(0, yaw, 0)));
        respawner.Respawn();
        if (fighter.Get<BehaviorTree>() is { } tree)
            (tree.Enabled, tree.Enabled) = (false, true);
    }
}
