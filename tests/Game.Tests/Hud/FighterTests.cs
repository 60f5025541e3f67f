using Sixfold.Engine;
using Sixfold.Game.Hud;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Profiles;

namespace Sixfold.Game.Tests.Hud;

public sealed class FighterTests
{
    [Fact]
    public void Who_won_lifts_his_gun_for_a_moment_and_who_lost_bows_his_head()
    {
        using var game = new PlayerGame();
        var (winner, loser) = (Make(), Make());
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

        PlayerVictoryInfo Make()
        {
            var fighter = game.World.Content.Load<SceneObject>("Ui/Match/Result/Fighter")!.Copy(Canvas.Make("Screen").Transform).Get<PlayerVictoryInfo>()!;
            fighter.Dress(new PlayerGameInfo());
            return fighter;
        }
    }
}
