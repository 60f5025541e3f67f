using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Tests.Core;

namespace Sixfold.Game.Tests.Economy;

public sealed class CaseTests
{
    [Fact]
    public void Every_case_lands_closed_and_tells_once_that_it_is_open()
    {
        using var game = new GameWorld().Start();
        var opened = 0;
        App.Instance.Subscribe(NotificationType.OnCaseOpeningAnimationEnd, (_, _) => opened++);
        foreach (var name in (string[])["SupplyCase", "CommonCase", "RareCase", "EpicCase", "ExoticCase", "PremiumCase", "PaintCapsule", "CharmCapsule"])
        {
            opened = 0;
            var box = World.Current.Content.Load<SceneObject>($"Cases/{name}")!.Copy();
            var (animator, lid) = (box.Get<Animator>()!, box.FindDeep("Lid")!.Transform);
            var closed = lid.LocalRotation;
            animator.Play("CaseCameraOpeningAnimationStart");
            animator.SetTrigger("start");
            game.Frames(75);
            Assert.Equal((name, 0, closed), (name, opened, lid.LocalRotation));
            Assert.InRange(lid.Position.Y, 0.1f, 0.4f);

            animator.SetTrigger("open");
            game.Frames(150);
            Assert.Equal((name, 1), (name, opened));
            Assert.NotEqual(closed, lid.LocalRotation);
        }
        Assert.Empty(game.Errors);
    }
}
