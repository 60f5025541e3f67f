/*
 * Plays matches in which the characters really damage each other, and checks that both clients end
 * with the same result. Fight acts for one player and is called from the condition of
 * Players.Until, so it runs again and again on each client until both have a result. Another test
 * checks that a player's clothes reach the others without any action of his.
 */
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Tests.Players;
using Sixfold.Server.Tests;

namespace Sixfold.Game.Tests.Match;

/// <summary>Whole matches with whole fighters.</summary>
[Collection(nameof(Alone))]
public sealed class FightTests(PatientServer server) : IClassFixture<PatientServer>
{
    internal const int Grenade = 6;

    /// <summary>
    /// The first case runs fast on a clean line, the second at normal speed with delay and loss.
    /// Way leads both players through that line.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 5)]
    [InlineData(150, 0.05, 1)]
    public void Two_players_and_four_bots_agree_at_the_end(int delay, double loss, float speed)
    {
        using var line = new BadNetwork(server.Server.Address.Port) { Delay = delay, Trouble = loss };
        using var game = new MatchGame(server, 2, MatchGame.Seconds(20, speed > 1 ? 0 : 3)) { Way = line.Address };
        game.Begin($"fight {delay}");
        game.ListenForResults();
        game.Players.Until(_ =>
        {
            Fight();
            return game.Results.All(result => result is not null);
        }, speed, patience: 60);

        var (first, second) = (game.Results[0]!, game.Results[1]!);
        Assert.Equal(first.Standings, second.Standings);
        Assert.Equal(first.Points, second.Points);
        // Without a minimum, a match in which nobody fought would pass as agreement. The next
        // check adds up the kills of each team, which must equal its points.
        Assert.True(first.Points.Sum() >= 5, string.Join('\n', first.Standings));
        Assert.Equal(first.Points, new[] { 0, 1 }.Select(team => first.Standings.Where(one => one.Team == team).Sum(one => one.Kills)));
    }

    [Fact]
    public void A_player_is_known_by_his_clothes_before_he_has_done_anything()
    {
        const int brickShirt = 52;
        using var game = new MatchGame(server, 2, MatchGame.Seconds(60));
        game.Players.Second.Do(static one => one.User.SetIdSkinBySlot(SkinClass.Tshirts, brickShirt));
        game.Begin("clothes");
        game.Players.Until(static _ => MatchGame.Mode.GetPlayerGameInfoById(2)!.TshirtSkinID == brickShirt, patience: 5);
    }

    /// <summary>Hits an enemy now and then, and stands up again when he is killed.</summary>
    internal static void Fight()
    {
        var mode = MatchGame.Mode;
        // The chance grows with the length of the frame, so the rate does not depend on the frame
        // rate: at 0.02 seconds it is 0.024, about 1.2 actions per second.
        if (URandom.gameplay.value > Time.Delta * 1.2f || mode.GetOwnerPlayer()?.GetPhotonView() is not { } own)
            return;
        if (!own.Get<Health>()!.IsAlive())
        {
            own.Get<CharacterRespawner>()!.Respawn();
            return;
        }
        var enemies = mode.GetTeamMembers(1 - mode.GetOwnerPlayer()!.team).Select(info => info.GetPhotonView()?.Get<Health>()).Where(enemy => enemy is not null && enemy.IsAlive()).ToList();
        if (enemies.Count > 0)
            enemies[URandom.gameplay.Range(0, enemies.Count)]!.Damage(60, default, Vector3.UnitZ, 1, 1, 0, Grenade, own.Owner);
    }
}
