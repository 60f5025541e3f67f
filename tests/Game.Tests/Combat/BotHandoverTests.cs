using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Tests.Match;
using Sixfold.Game.Tests.Players;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Tests.Combat;

[Collection(nameof(Alone))]
public sealed class BotHandoverTests(PatientServer server) : IClassFixture<PatientServer>
{
    private const int Beekeeper = 21;

    [Fact]
    [Provokes("OnMasterClientSwitched")]
    public void The_masters_bots_fight_on_at_the_next_one()
    {
        using var game = new MatchGame(server, 2);
        game.Begin("handover");
        game.Players.Until(_ => Bots().All(bot => bot.Get<Inventory>()!.Held is not null), patience: 40);
        Assert.False(game.Players.Second.Do(_ => Bots().Any(Thinks)));

        // One of the bots comes back in a costume, which records don't tell the others.
        game.Players.First.Do(_ =>
        {
            MatchGame.Mode.GetPlayerGameInfoById(-1)!.CostumeID = Beekeeper;
            Network.Destroy(MatchGame.Mode.GetPlayerGameInfoById(-1)!.GetPhotonView()!.Owner);
        });
        game.Players.Until(_ => MatchGame.Mode.GetPlayerGameInfoById(-1)?.GetPhotonView()?.Get<CharacterViewWrapper>() is { Costume.id: Beekeeper }, patience: 30);
        var outfits = game.Players.First.Do(_ => Outfits());
        Assert.Equal(outfits, game.Players.Second.Do(_ => Outfits()));
        Assert.True(outfits.Distinct().Count() > 2, string.Join('\n', outfits));
        game.Players.Until(_ => Bots().All(bot => bot.Get<Inventory>()!.Held is not null), patience: 40);

        var id = game.Players.First.Do(_ => Bots()[0].Get<PhotonView>()!.ViewID);
        game.Players.First.Do(_ => Network.FindView(id)!.Get<Health>()!.Damage(30));
        game.Players.Until(_ => Network.FindView(id)!.Get<Health>()!.HealthValue <= 70);
        foreach (var player in game.Players.All)
            player.Do(_ => Bots().ForEach(KeepAsHeIs));
        game.Players.First.Do(_ => MatchGame.Mode.GetPlayerGameInfoById(-1)!.AddKill(15));
        game.Players.First.Do(_ => MatchGame.Mode.SyncGameInfo(MatchGame.Mode.GetPlayerGameInfoById(-1)!));
        // The players' records also tell their clothes, once something in them changes.
        game.Players.Together(_ => MatchGame.Mode.SyncGameInfo(MatchGame.Mode.GetOwnerPlayer()!));
        game.Players.Until(_ => MatchGame.Mode.GetPlayerGameInfoById(-1)!.killCount > 0 && MatchGame.Mode.playerGameInfos.TrueForAll(info => info.GlovesSkinID > 0));
        var before = game.Players.First.Do(_ => Look(id));
        Assert.Equal(before, game.Players.Second.Do(_ => Look(id)));

        game.Players.First.Do(_ => Network.Client.Disconnect());
        game.Players.Until(_ => Network.Client.State == ClientState.Disconnected || (Network.Client.IsMasterClient && Bots().All(Thinks)), patience: 30);
        Assert.Equal(before, game.Players.Second.Do(_ => Look(id)));
        Assert.Subset(game.Players.Second.Do(_ => Outfits()).ToHashSet(), outfits.ToHashSet());
        Assert.Equal(Beekeeper, game.Players.Second.Do(_ => MatchGame.Mode.GetPlayerGameInfoById(-1)!.CostumeID));
        var place = game.Players.Second.Do(_ => Network.FindView(id)!.Transform.Position);
        game.Players.Until(_ => Network.Client.State == ClientState.Disconnected || Vector3.Distance(Network.FindView(id)!.Transform.Position, place) > 2, patience: 30);
    }

    private static List<SceneObject> Bots() => World.Current.FindAll<AIShooterAgent>().ConvertAll(agent => agent.Owner);

    /// <summary>The clothes that each bot shows, by record.</summary>
    private static List<string> Outfits() => [.. MatchGame.Mode.playerGameInfos.Where(info => info.IsBot).OrderBy(info => info.id).Select(info =>
        string.Join(' ', info.GetPhotonView()!.Get<CharacterViewWrapper>()!.CurrentSkin!.Owner.GetAllInChildren<SkinnedRenderer>()
            .Where(part => part.Owner.IsActiveInHierarchy).Select(part => $"{part.Owner.Name}:{part.MainMaterial!.Name}").Order()))];

    /// <summary>Keeps the bot from being hurt or dressed anew, since the two clients are compared by its looks.</summary>
    private static void KeepAsHeIs(SceneObject bot)
    {
        bot.Get<Health>()!.Invincible = true;
        bot.Get<CharacterLocomotion>()!.GetAbility<EquipUnequip>()!.Enabled = false;
    }

    private static bool Thinks(SceneObject bot) => bot.Get<BehaviorTree>()!.IsRunning;

    private static (float Health, WeaponClass? Weapon, int Kills) Look(int id)
    {
        var bot = Network.FindView(id)!;
        return (bot.Get<Health>()!.HealthValue, bot.Get<Inventory>()!.Held?.weaponClass, MatchGame.Mode.GetPlayerGameInfoById(-1)!.killCount);
    }
}
