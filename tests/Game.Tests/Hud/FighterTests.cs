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
        var fighter = game.World.Content.Load<SceneObject>("Ui/Match/Result/Fighter")!.Copy(Canvas.Make("Screen").Transform).Get<PlayerVictoryInfo>()!;
        fighter.Dress(new PlayerGameInfo());
        game.Frames(60);
        var (hand, head) = (fighter.Owner.FindDeep("ItemRight")!.Transform, fighter.Owner.FindDeep("Head")!.Transform);
        var calm = head.Forward.Y;
        Assert.True(hand.Position.Y < head.Position.Y);

        fighter.Present(lead: 1);
        game.Frames(30);
        Assert.True(hand.Position.Y > head.Position.Y, "the gun is up");
        game.Frames(120);
        Assert.True(hand.Position.Y < head.Position.Y, "and down again");

        fighter.Present(lead: -1);
        game.Frames(60);
        Assert.InRange(head.Forward.Y, calm - 0.7f, calm - 0.3f);
    }
}
