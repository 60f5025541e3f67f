using System.Collections;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Lobby;

/// <summary>Coins that burst apart where they were earned, and fly one after another to where they belong.</summary>
internal sealed class CoinFlight
{
    /// <summary>Reference pixels around the start.</summary>
    public const float BurstRadius = 70;

    /// <summary>No amount shows more coins than this.</summary>
    private const int MostCoins = 20;

    private const float Size = 1.5f, BurstSeconds = 0.5f, FlySeconds = 0.5f, Pause = 0.05f;

    /// <summary>Seconds until the first coin arrives.</summary>
    public const float FirstArrival = BurstSeconds + FlySeconds;

    private readonly List<SceneObject> coins = [];

    /// <summary>From the first coin's arrival to the last one's, and a little longer, so that a counter doesn't run ahead.</summary>
    public static float ArrivalSeconds(int count) => FlySeconds + Pause * CoinsFor(count);

    /// <param name="coin">The template of one.</param>
    /// <param name="layer">What they fly in.</param>
    /// <param name="from">Where the amount comes from.</param>
    /// <param name="to">Where it belongs.</param>
    /// <param name="count">The amount.</param>
    public IEnumerator Fly(SceneObject coin, Transform layer, Vector3 from, Vector3 to, int count)
    {
        var flock = new List<SceneObject>();
        for (var i = 0; i < CoinsFor(count); i++)
        {
            var one = coin.Copy(layer);
            one.SetActive(true);
            one.Transform.Position = from;
            one.Transform.LocalScale = new Vector3(Size);
            one.Transform.TweenPosition(from + new Vector3(URandom.visual.insideUnitCircle * BurstRadius, 0), BurstSeconds);
            flock.Add(one);
        }
        coins.AddRange(flock);
        yield return Wait.Seconds(BurstSeconds);
        foreach (var one in flock)
        {
            if (one.Exists())
            {
                Tween.Stop(one.Transform);
                one.Transform.TweenX(to.X, FlySeconds, Ease.OutCubic);
                one.Transform.TweenY(to.Y, FlySeconds, Ease.InCubic).OnEnd(one.Destroy);
            }
            yield return Wait.Seconds(Pause);
        }
        coins.RemoveAll(static one => !one.Exists());
    }

    /// <summary>For an owner that is hidden: those that haven't left yet would stay on their layer for ever.</summary>
    public void Clear()
    {
        foreach (var one in coins)
            if (one.Exists())
                one.Destroy();
        coins.Clear();
    }

    private static int CoinsFor(int count) => Math.Clamp(count, 0, MostCoins);
}
