using System.Numerics;

namespace Sixfold.Engine.Tests;

public class AnimatorTests
{
    private const string Controller = """
        <AnimatorController models="Body">
          <parameters><P name="Speed"/><P name="Fire" kind="Trigger"/><P name="Down" kind="Bool"/></parameters>
          <layers>
            <Layer name="Base">
              <states>
                <State name="Stand"><moves><M to="Go" when="Speed > 0.5" blend="0"/></moves></State>
                <State name="Go" clip="Walk"><moves><M to="Stand" when="Speed &lt; 0.5" blend="0"/></moves></State>
              </states>
            </Layer>
            <Layer name="Upper" mask="Arm">
              <states>
                <State name="Free"/>
                <State name="Shot" clip="Wave" loops="false">
                  <moves><M to="Free" after="1" blend="0"/></moves>
                  <marks><Mark time="0.5" call="OnMark(7)"/></marks>
                </State>
              </states>
              <moves><M to="Shot" when="Fire, !Down" blend="0"/></moves>
            </Layer>
          </layers>
        </AnimatorController>
        """;

    [Fact]
    [Provokes("public method OnMark")]
    public void Parameters_lead_through_states_and_a_layer_moves_its_part_alone()
    {
        using var game = new PictureWorld(hasWindow: false, ("Moves.xml", Controller));
        var animator = Make(game);
        var arm = animator.Bone("Arm")!;
        var hips = animator.Bone("Hips")!;

        animator.SetTrigger("Fire");
        game.Frames(1);
        Assert.Equal("Shot", animator.CurrentState(1));
        Assert.False(animator.GetBool("Fire"));
        game.Frames(4);
        Assert.Equal(1, arm.LocalPosition.Y, 0.01f);
        Assert.Equal(new Vector3(0, 1, 0), hips.LocalPosition);
        game.Frames(7);
        Assert.Equal("Free", animator.CurrentState(1));
        Assert.Equal(0, arm.LocalPosition.Y, 0.01f);

        animator.SetFloat("Speed", 1);
        game.Frames(5);
        Assert.Equal("Go", animator.CurrentState());
        Assert.Equal(0.5, animator.StateProgress(), 0.01);
        Assert.Equal(-1, hips.LocalPosition.Z, 0.01f);

        animator.SetBool("Down", true);
        animator.SetTrigger("Fire");
        game.Frames(2);
        Assert.Equal("Free", animator.CurrentState(1));
    }

    [Fact]
    public void A_mark_calls_its_method_once_each_time()
    {
        using var game = new PictureWorld(hasWindow: false, ("Moves.xml", Controller));
        var animator = Make(game);
        var heard = animator.Owner.Add<MarkListener>();
        for (var i = 0; i < 2; i++)
        {
            animator.SetTrigger("Fire");
            game.Frames(15, 0.09f);
        }
        Assert.Equal([7, 7], heard.Heard);
    }

    [Fact]
    [Provokes("public method OnMark")]
    public void The_marks_of_a_clip_are_told_by_name_each_time_it_plays()
    {
        using var game = new PictureWorld(hasWindow: false, ("Moves.xml", Controller));
        var animator = Make(game);
        var heard = new List<string>();
        animator.OnMark.Add(heard.Add);
        for (var i = 0; i < 2; i++)
        {
            animator.SetTrigger("Fire");
            game.Frames(15, 0.09f);
        }
        Assert.Equal(["Begin", "Top", "Begin", "Top"], heard);
    }

    [Fact]
    public void Root_motion_carries_the_object_on_through_every_round()
    {
        using var game = new PictureWorld(hasWindow: false, ("Moves.xml", Controller));
        var animator = Make(game);
        animator.HasRootMotion = true;
        animator.Transform.Rotate(Vector3.UnitY, 90);
        animator.SetFloat("Speed", 1);
        game.Frames(25);
        // Ahead is -Z; a quarter turn to the left makes it -X.
        Assert.Equal(-5, animator.Transform.Position.X, 0.05f);
        Assert.Equal(0, animator.Transform.Position.Z, 0.01f);
        Assert.Equal(0, animator.Bone("Hips")!.LocalPosition.Z, 0.01f);
    }

    [Fact]
    public void Another_body_takes_over_the_movement_and_the_old_one_stands_as_it_was_made()
    {
        using var game = new PictureWorld(hasWindow: false, ("Moves.xml", Controller));
        var animator = Make(game);
        animator.SetFloat("Speed", 1);
        game.Frames(5);
        var plain = animator.Bone("Hips")!;

        animator.Avatar = game.World.Content.Load<SceneObject>("Body")!.Copy(animator.Transform);
        game.Frames(5);
        Assert.Equal(0, plain.LocalPosition.Z, 0.01f);
        Assert.Equal(-1, animator.Avatar.FindDeep("Hips")!.Transform.LocalPosition.Z, 0.01f);

        animator.Avatar.Destroy();
        animator.Avatar = null;
        game.Frames(5);
        Assert.Equal(-1, plain.LocalPosition.Z, 0.01f);
    }

    [Theory]
    [InlineData("Walk", "Wlak", "no model of it has a clip \"Wlak\"")]
    [InlineData("to=\"Go\"", "to=\"Gone\"", "no state \"Gone\"")]
    [InlineData("when=\"Fire", "when=\"Fier", "no parameter \"Fier\"")]
    public void A_slip_in_a_controller_is_named(string right, string wrong, string complaint)
    {
        using var game = new PictureWorld(hasWindow: false, ("Moves.xml", Controller.Replace(right, wrong)));
        var error = Assert.Throws<ContentException>(() => game.World.Content.Load<AnimatorController>("Moves"));
        Assert.Contains(complaint, error.Message);
    }

    private static Animator Make(PictureWorld game)
    {
        var animator = game.World.Content.Load<SceneObject>("Body")!.Copy().Add<Animator>();
        animator.Controller = game.World.Content.Load<AnimatorController>("Moves");
        return animator;
    }
}

public sealed class MarkListener : Component
{
    [NotAuthored] public List<int> Heard = [];

    public void OnMark(int value) => Heard.Add(value);
}
