using System.Diagnostics;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Hud;
using Sixfold.Game.Players;
using Sixfold.Game.Tests.Players;

namespace Sixfold.Game.Tests.Match;

/// <summary>Other players see what a player has put on a weapon.</summary>
[Collection(nameof(Alone))]
public sealed class OwnTouchTests(PatientServer server) : IClassFixture<PatientServer>
{
    private const int Kestrel = 15, LuckySix = 304, AmberCounter = 822;

    private static SceneObject Death => World.Current.Find<GameScreen>()!.Owner.FindDeep("Death")!;

    [Fact]
    public void Whoever_is_killed_reads_the_rank_of_the_killer_and_paint_charm_and_count_of_the_weapon()
    {
        using var game = new MatchGame(server, 2, MatchGame.Seconds(900));
        game.Players.First.Do(first =>
        {
            var (net, paint) = (App.Instance.Get<Sixfold.Game.Match.INetService>()!, DBManager.weaponSkinsTable.First(skin => skin.weaponRecordId == Kestrel && skin.item!.name == "Molten"));
            Belongings.Give(paint.item!, 1);
            Equipment.Paint(paint, net);
            Equipment.Adorn(Kestrel, DBManager.weaponAccessoriesTable.GetRecordByItemId(LuckySix)!, net);
            UserDBManager.userWeapons.GetRecordByWeaponId(Kestrel)!.AddPurchasedStatTracks(AmberCounter);
            Equipment.FitCounter(Kestrel, AmberCounter);
            first.Data.WeaponsKills = new() { [Kestrel] = 41 };
            first.Data.AddRating(DBManager.playerRankTable.Last().raiting);
        });
        game.Begin("own touch");
        var killer = game.Players.First.Do(static _ => MatchGame.Mode.GetOwnerPlayer()!.id);
        var victim = game.Players.Second.Do(static _ => MatchGame.Mode.GetOwnerPlayer()!.id);
        game.Players.Until(static _ => Own.Get<LocalPlayer>()!.IsReady);
        // Hit no faster than the gun can shoot, or the other clients wouldn't believe it.
        var shots = Stopwatch.StartNew();
        game.Players.Until(_ =>
        {
            if (MatchGame.Mode.GetOwnerPlayer()!.id != killer)
                return Death.IsActive;
            if (shots.ElapsedMilliseconds > 150 && MatchGame.Mode.GetPlayerGameInfoById(victim)!.GetPhotonView()!.Get<Health>() is { } enemy && enemy.IsAlive())
            {
                shots.Restart();
                enemy.Damage(12, default, Vector3.UnitZ, 1, 1, 0, Kestrel, Own);
            }
            return true;
        }, patience: 40);
        game.Players.Second.Do(_ =>
        {
            Assert.EndsWith("Rank16", Death.FindDeep("KillerRank")!.Get<Image>()!.Sprite!.Name, StringComparison.Ordinal);
            // Older programs hear of none that they can't show.
            Assert.Equal(PlayerRankTable.LastSharedRank, MatchGame.Mode.GetPlayerGameInfoById(killer)!.Serialize()[3]);
            Assert.Equal("Kestrel Molten", Death.FindDeep("KillerWeaponName")!.Get<Label>()!.Text);
            Assert.EndsWith("Die", Death.FindDeep("KillerCharm")!.Get<Image>()!.Sprite!.Name, StringComparison.Ordinal);
            Assert.True(Death.FindDeep("KillerCharm")!.IsActive && Death.FindDeep("KillerStatTrack")!.IsActive);
            Assert.Equal([0, 0, 0, 4, 2], Enumerable.Range(1, 5).Select(static place => Digit(Death.FindDeep($"Kills{place}")!.Get<Image>()!.Sprite)));
        });
    }

    private static SceneObject Own => MatchGame.Mode.GetOwnerPlayer()!.GetPhotonView()!.Owner;

    private static int Digit(Sprite? picture) => Enumerable.Range(0, 10).Single(number => WeaponStatTracksData.Instance.GetSpriteByNumber(number) == picture);
}
