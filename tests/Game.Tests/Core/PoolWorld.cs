using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Tests.Core;

/// <summary>The app with a pool of walkers.</summary>
internal static class PoolWorld
{
    public const string Walker = "Characters/Walker";

    public static GameWorld Make(int count = 0, int reuse = 0) => new GameWorld(
        ("Characters/PhotonPool.xml", $"""
            <Object name="PhotonPool">
              <PhotonPool game_settings="Settings/GameSettings">
                <pools><SimplePool id="{Walker}" simple_id="Characters/Light" pool_count="{count}" reuse_count="{reuse}" destroy_dirty_object="{(reuse > 0 ? "true" : "false")}"/></pools>
              </PhotonPool>
            </Object>
            """),
        ("Settings/GameSettings.xml", "<GameSettings useSimpleCharacter='false'/>"),
        (Walker + ".xml", """<Object name="Walker"><PhotonView/><PoolableObjectAddon/><Walker is_pool_execute="true"/><CharacterMover/><NetworkMovement/></Object>"""),
        ("Characters/Light.xml", """<Object name="Light"><PhotonView/><PoolableObjectAddon/></Object>"""),
        ("Characters/Plain.xml", """<Object name="Plain"><PhotonView/></Object>"""),
        ("Door.xml", """<Object name="Door"><PhotonView sceneId="7"/><Door/></Object>"""),
        ("Secret/Loader.xml", """<Object name="Loader"/>""")).Start();

    public static PhotonPool Pool(this GameWorld game)
    {
        PhotonPool.StaticReinitPool();
        return game.World.Find<PhotonPool>()!;
    }

    public static SceneObject Take(this PhotonPool pool, string template = Walker, Vector3 at = default) => pool.Instantiate(template, at, Quaternion.Identity)!;
}
