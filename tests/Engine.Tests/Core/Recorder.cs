using System.Collections;
using System.Numerics;

namespace Sixfold.Engine.Tests;

/// <summary>Writes down which hooks ran.</summary>
public class Recorder : Component
{
    public string label = "";
    public Component? friend;
    public SceneObject? part;
    public List<SceneObject> parts = [];
    public List<Reward> rewards = [];
    public DayOfWeek day;
    public float[] numbers = [];
    public Curve? curve;
    public Color tint;
    public Vector3 place;
    public readonly GameEvent<int> onChange = new();

    private int frames;

    public List<string> Said { get; } = [];

    public static List<string> Story { get; } = [];

    public void Say(string what)
    {
        Said.Add(what);
        lock (Story)
            Story.Add($"{(label.Length > 0 ? label : Owner.Name)} {what}");
    }

    public void OnNumber(int number) => Say($"number {number}");

    public IEnumerator Count(int to)
    {
        for (var i = 1; i <= to; i++)
        {
            Say($"{i}");
            yield return null;
        }
    }

    protected override void OnCreate() => Say("create");

    protected override void OnEnable() => Say("enable");

    protected override void OnFirstFrame() => Say("first");

    protected override void OnFrame()
    {
        if (frames++ == 0)
            Say("frame");
    }

    protected override void OnDisable() => Say("disable");

    protected override void OnDestroy() => Say("destroy");
}

public sealed class Reward
{
    public string item = "";
    public int count;
    public SceneObject? icon;
}
