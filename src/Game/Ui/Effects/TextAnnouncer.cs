using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>Short lines in which the match speaks to the player. The newest is the largest; each fades by itself.</summary>
public sealed class TextAnnouncer : Component
{
    /// <summary>Global event: a sentence (rich text), and the factor on the line's size.</summary>
    public static readonly NamedEvent<Action<string, float>> AnnouncerSays = new("AnnouncerSays");

    /// <summary>Of a line, compared with the next one.</summary>
    private const float Shrinking = 0.85f;

    /// <summary>Holds the lines, the oldest first.</summary>
    public SceneObject? _listContent;

    /// <summary>With a <see cref="Label"/> and a <see cref="CanvasGroup"/>.</summary>
    public SceneObject? _textAnnouncer;

    /// <summary>Of a line of size 1, in reference pixels.</summary>
    public float _textHeight = 36;

    /// <summary>Seconds.</summary>
    public float _delayBeforeFadeOut = 1;

    public int _maxCount = 3;

    private Tween? growth;

    protected override void OnCreate()
    {
        if (_listContent is not null)
            foreach (var line in Lines())
                line.Destroy();
        NamedEvents.Register(NamedEvents.Global, AnnouncerSays, Say);
    }

    protected override void OnDisable()
    {
        growth?.Stop();
        foreach (var line in Lines())
            Return(line);
    }

    protected override void OnDestroy() => NamedEvents.Unregister(NamedEvents.Global, AnnouncerSays, Say);

    private void Say(string sentence, float size)
    {
        if (_listContent is null || _textAnnouncer is null || !IsActiveAndEnabled)
            return;
        var line = TakeLine(_listContent.Transform, _textAnnouncer);
        var rect = (RectTransform)line.Transform;
        rect.LocalScale = Vector3.One;
        rect.SetSize(0, ((RectTransform)_listContent.Transform).Size.X);
        rect.SetSize(1, 0);
        line.GetInChildren<Label>().Write(sentence);
        growth?.Stop();
        growth = Tween.Value(line, 0, _textHeight * size, 0.4f, height => rect.SetSize(1, Math.Max(0, height)), Ease.OutBack);
        var group = line.Get<CanvasGroup>();
        group?.Alpha = 1;
        Tween.Value(line, 1, 0, 1, alpha => group?.Alpha = alpha, Ease.InCubic, _delayBeforeFadeOut).OnEnd(() => Return(line));
        ShrinkOlder(_listContent.Transform);
    }

    private SceneObject TakeLine(Transform list, SceneObject template)
    {
        if (list.ChildCount <= _maxCount)
            return ObjectPool.Take(template, Vector3.Zero, Quaternion.Identity, list);
        var oldest = list.GetChild(0).Owner;
        Tween.Stop(oldest);
        oldest.Transform.MoveToFront();
        return oldest;
    }

    private void ShrinkOlder(Transform list)
    {
        var height = _textHeight;
        for (var i = list.ChildCount - 2; i >= 0; i--)
            ((RectTransform)list.GetChild(i)).SetSize(1, height *= Shrinking);
    }

    private SceneObject[] Lines()
    {
        var list = _listContent?.Transform;
        var lines = new SceneObject[list?.ChildCount ?? 0];
        for (var i = 0; i < lines.Length; i++)
            lines[i] = list!.GetChild(i).Owner;
        return lines;
    }

    private static void Return(SceneObject line)
    {
        Tween.Stop(line);
        ObjectPool.Return(line);
    }
}
