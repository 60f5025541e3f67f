using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Tests.Data;
using Sixfold.Rehearsal;

namespace Sixfold.Game.Tests.Combat;

/// <summary>Flat ground with real bots, which think only when the test lets them.</summary>
internal sealed class Yard : IDisposable
{
    private const int Rifle = 15;

    private readonly RehearsalWorld game = new("Yard", seed: 1, folders: Path.Combine(Repository.Root, "tools/rehearsal/content"));
    private int count;

    public World World => game.World;

    /// <param name="team">0 or 1.</param>
    /// <param name="x">Metres to the right.</param>
    /// <param name="z">Metres ahead are below 0.</param>
    /// <param name="yaw">At 0 the bot looks to -Z.</param>
    /// <param name="thinks">The bot runs the tree that all bots have.</param>
    public SceneObject Enter(int team, float x, float z, float yaw = 0, bool thinks = false)
    {
        var bot = game.Enter(--count, team, Rifle, new Vector3(x, 0, z), yaw);
        bot.Get<BehaviorTree>()!.Enabled = thinks;
        bot.Get<NavAgent>()!.Destination = null;
        bot.Get<CharacterLocomotion>()!.Teleport(new Vector3(x, 0, z), Angles.ToRotation(new Vector3(0, yaw, 0)));
        Seconds(0.1f);
        return bot;
    }

    public void Wall(float x, float z, float width) => Block(new Vector3(x, 1.5f, z), new Vector3(width, 3, 0.2f));

    public void Block(Vector3 middle, Vector3 size)
    {
        var block = new SceneObject("Block") { Layer = World.Content.LayerOf("Map")!.Value };
        block.Transform.Position = middle;
        block.Add<BoxCollider>().Size = size;
    }

    public void Seconds(float seconds)
    {
        for (var time = 0f; time < seconds; time += RehearsalWorld.Frame)
            game.Step();
    }

    public void Dispose() => game.Dispose();
}
