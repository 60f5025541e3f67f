/*
 * Steps particle systems and a trail through frames of 0.1 s and counts what is alive after each.
 * The times in the XML are chosen against that step: some end between two frames, some are shorter
 * than one. Other frame lengths would need other counts.
 */
using System.Numerics;

namespace Sixfold.Engine.Tests;

public class ParticleTests
{
    [Fact]
    public void A_burst_is_born_flies_and_ends_and_children_play_along()
    {
        using var game = new PictureWorld(hasWindow: false, ("Bang.xml", """
            <Object name="Bang">
              <ParticleSystem playsOnEnable="false" duration="0.2" lifetime="0.5" speed="2" angle="0"><bursts><B count="12"/></bursts></ParticleSystem>
              <Object><ParticleSystem playsOnEnable="false" loops="true" rate="100" lifetime="0.3" shape="Mesh" model="Body"/></Object>
            </Object>
            """));
        var systems = game.World.Content.Load<SceneObject>("Bang")!.Copy().GetAllInChildren<ParticleSystem>();
        game.Frames(2);
        Assert.Equal([0, 0], systems.Select(s => s.Count));

        systems[0].Play();
        // After 0.3 s the burst is past its duration of 0.2 but within its lifetime of 0.5, so all
        // 12 live though nothing plays. The child's 100 a second give about 30.
        game.Frames(3);
        Assert.Equal(12, systems[0].Count);
        Assert.False(systems[0].IsPlaying);
        Assert.InRange(systems[1].Count, 20, 40);
        Assert.True(systems[0].Bounds.Center.Z < -0.3f);

        systems[0].Stop();
        // By now the burst is 0.7 s old, and the child's last particles have outlived their 0.3 s.
        game.Frames(4);
        Assert.Equal([0, 0], systems.Select(s => s.Count));
        Assert.False(systems[0].IsAlive);

        systems[0].Play();
        game.Frames(1);
        // No frame follows, so clearing must empty the children at once, too.
        systems[0].Stop(clears: true);
        Assert.Equal([0, 0], systems.Select(s => s.Count));
    }

    [Fact]
    public void What_is_shorter_than_a_frame_is_seen_in_one_all_the_same()
    {
        using var game = new PictureWorld(hasWindow: false, ("Shot.xml", """
            <Object name="Shot">
              <ParticleSystem duration="0.05" lifetime="0.04" speed="0"><bursts><B count="3"/></bursts></ParticleSystem>
              <Trail time="0.05"/>
            </Object>
            """));
        var shot = game.World.Content.Load<SceneObject>("Shot")!.Copy();
        game.Frames(1);
        Assert.Equal(3, shot.Get<ParticleSystem>()!.Count);

        // The jump of 15 m happens within one frame, twice as long as the trail lasts, and must
        // still be drawn in full length once.
        shot.Transform.Position = new Vector3(0, 0, -15);
        game.Frames(1);
        Assert.Equal(0, shot.Get<ParticleSystem>()!.Count);
        Assert.InRange(shot.Get<Trail>()!.Bounds.Size.Z, 15, 16);
        game.Frames(2);
        Assert.InRange(shot.Get<Trail>()!.Bounds.Size.Z, 0, 1);
    }
}
