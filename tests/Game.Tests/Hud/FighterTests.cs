using Sixfold.Engine;
using Sixfold.Game.Hud;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Profiles;

namespace Sixfold.Game.Tests.Hud;

public sealed class FighterTests
{
    [Fact]
    public void Three_beside_each_other_rejoice_in_their_own_ways()
    {
        using var game = new PlayerGame();
        var page = game.World.Content.Load<SceneObject>("Screens/GameInfoScreen")!.GetInChildren<BattleVictoryPage>(evenInactive: true)!;
        var fighters = page.players.ConvertAll(player =>
        {
            var fighter = Make(game);
            fighter.joy = player.joy;
            return fighter;
        });
        game.Frames(30);
        fighters.ForEach(static fighter => fighter.Present(lead: 1));
        game.Frames(40);
        var hands = fighters.ConvertAll(static fighter => (Right: HeightOf(fighter, "RightHand"), Left: HeightOf(fighter, "LeftHand")));
        foreach (var (one, other) in ((int, int)[])[(0, 1), (1, 2), (0, 2)])
            Assert.True(Math.Abs(hands[one].Right - hands[other].Right) + Math.Abs(hands[one].Left - hands[other].Left) > 0.15f, $"{hands[one]} and {hands[other]}");

        // Of the head's height.
        static float HeightOf(PlayerVictoryInfo fighter, string part)
        {
            var (ground, head) = (fighter.characterModel!.Transform.Position.Y, fighter.Owner.FindDeep("Head")!.Transform.Position.Y);
            return (fighter.Owner.FindDeep(part)!.Transform.Position.Y - ground) / (head - ground);
        }
    }

    [Fact]
    public void Who_won_lifts_his_gun_for_a_moment_and_who_lost_bows_his_head()
    {
        using var game = new PlayerGame();
        var (winner, loser) = (Make(game), Make(game));
        // Sooner than they begin to look around by themselves.
        game.Frames(30);
        var (hand, head) = (winner.Owner.FindDeep("ItemRight")!.Transform, winner.Owner.FindDeep("Head")!.Transform);
        var bowed = loser.Owner.FindDeep("Head")!.Transform;
        var calm = bowed.Forward.Y;
        Assert.True(hand.Position.Y < head.Position.Y);

        winner.Present(lead: 1);
        loser.Present(lead: -1);
        game.Frames(40);
        Assert.True(hand.Position.Y > head.Position.Y, "the gun is up");
        Assert.InRange(bowed.Forward.Y, calm - 0.7f, calm - 0.3f);
        game.Frames(80);
        Assert.True(hand.Position.Y < head.Position.Y, "and down again");
    }

    private static PlayerVictoryInfo Make(PlayerGame game)
    {
        var fighter = game.World.Content.Load<SceneObject>("Ui/Match/Result/Fighter")!.Copy(Canvas.Make("Screen").Transform).Get<PlayerVictoryInfo>()!;
        fighter.Dress(new PlayerGameInfo());
        return fighter;
    }
}
