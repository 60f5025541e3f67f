using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Economy;

/// <summary>Turns, and comes to rest with a sector under the arrow that was drawn before.</summary>
public sealed class SpinWheel : Component
{
    /// <summary>Whole numbers only: the wheel makes one turn a second.</summary>
    public int spinTime = 3;

    /// <summary>How far it has come, 0 to 1, over the share of the time.</summary>
    public Curve animationCurve = Curve.Out;

    /// <summary>One child for each sector that there can be.</summary>
    public Transform? sectorsContent;

    public WheelArrow? arrow;

    private readonly List<WheelSector> activeSectors = [];
    private float anglePerItem;

    public bool IsSpinning { get; private set; }

    public void Init(IReadOnlyList<SectorData> sectors)
    {
        activeSectors.Clear();
        anglePerItem = -360f / sectors.Count;
        foreach (var (i, child) in (sectorsContent?.Children ?? []).Index())
        {
            child.Owner.SetActive(i < sectors.Count);
            if (i >= sectors.Count || child.Get<WheelSector>() is not { } sector)
                continue;
            Turn(child, anglePerItem * i);
            sector.Init(sectors[i]);
            activeSectors.Add(sector);
        }
    }

    /// <summary>Each sector is as likely as any other.</summary>
    /// <returns>Its place.</returns>
    public int Draw() => URandom.core.Range(0, activeSectors.Count);

    /// <summary>Ends when the wheel rests.</summary>
    public IEnumerator Spin(int sector)
    {
        IsSpinning = true;
        var start = Transform.LocalAngles.Z % 360;
        // Anywhere within the sector but on its edge.
        var target = -360 * spinTime - (sector + URandom.visual.Range(-0.45f, 0.45f)) * anglePerItem;
        var edge = EdgeAt(start);
        for (var time = 0f; time < spinTime; time += World.Clock.Delta)
        {
            var angle = float.Lerp(start, target, animationCurve.Evaluate(time / spinTime));
            Turn(Transform, angle);
            if (EdgeAt(angle) != edge)
                arrow?.Tick();
            edge = EdgeAt(angle);
            yield return null;
        }
        Turn(Transform, target);
        activeSectors[sector].Flash();
        IsSpinning = false;
    }

    private static void Turn(Transform transform, float degrees) => transform.LocalAngles = transform.LocalAngles with { Z = degrees };

    private int EdgeAt(float angle) => (int)MathF.Floor(angle / anglePerItem + 0.5f);
}
