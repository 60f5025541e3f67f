namespace Sixfold.Engine.Tests;

public class ClipPlayerTests
{
    private const string Open = """
        <Clip>
          <tracks>
            <T field="scale" keys="linear"/>
            <T part="Lamp" field="Lamp.strength" keys="0 2, 1 4"/>
            <T part="Lamp" field="Lamp.color.a" keys="0 1, 1 0"/>
            <T part="Note" field="active" keys="0 0 0, 0.5 0 0, 0.51 1 0"/>
          </tracks>
          <marks><Mark time="1" call="OnMark(1)"/></marks>
        </Clip>
        """;

    [Fact]
    public void A_clip_moves_any_field_by_name_and_calls_at_its_marks()
    {
        using var game = new PictureWorld(hasWindow: false, ("Open.xml", Open), ("Panel.xml", """
            <Object name="Panel">
              <ClipPlayer playsOnEnable="false" clips="Open"/><MarkListener/>
              <Object name="Lamp"><Lamp/></Object><Object name="Note"/>
            </Object>
            """));
        var panel = game.World.Content.Load<SceneObject>("Panel")!.Copy();
        var player = panel.Get<ClipPlayer>()!;
        var lamp = panel.GetInChildren<Lamp>()!;
        Assert.False(player.Play("Shut"));
        Assert.True(player.Play("Open"));
        Assert.Equal(0, panel.Transform.LocalScale.X);
        Assert.False(panel.FindDeep("Note")!.IsActive);

        game.Frames(5);
        Assert.Equal(0.5f, panel.Transform.LocalScale.Y, 0.01f);
        Assert.Equal(3, lamp.strength, 0.01f);
        Assert.Equal(0.5f, lamp.color.A, 0.01f);
        Assert.True(player.IsPlaying);

        game.Frames(6);
        Assert.False(player.IsPlaying);
        Assert.Equal(1, panel.Transform.LocalScale.X);
        Assert.True(panel.FindDeep("Note")!.IsActive);
        Assert.Equal([1], panel.Get<MarkListener>()!.Heard);
    }
}
