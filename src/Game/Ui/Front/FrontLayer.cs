using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>
/// Lies in front of all views and outlives them: scenes change and the game starts over behind it. It holds what the player must answer before
/// anything goes on, such as the store's window, and what belongs to the program rather than to the game. While something is there, pointer
/// and keys are its own, in a match too.
/// </summary>
public sealed class FrontLayer : Component
{
    private static readonly PerWorld<FrontLayer?> current = new();

    private readonly List<FrontPanel> panels = [];

    /// <summary>Holds until a panel has faded, so that the key that closed it does nothing behind it.</summary>
    public static bool IsTaken => current.Value is { panels.Count: > 0 };

    /// <summary>Puts a panel before all others.</summary>
    /// <param name="template">Its path in the content; its root carries the panel.</param>
    public static T Show<T>(string template) where T : FrontPanel
    {
        var layer = current.Value ??= Make();
        var made = World.Current.Content.Load<SceneObject>(template)?.Copy(layer.Transform)
            ?? throw new InvalidOperationException($"There is no panel {template}");
        var panel = made.Get<T>() ?? throw new InvalidOperationException($"{template} has no {typeof(T).Name}");
        layer.panels.Add(panel);
        return panel;
    }

    internal void Remove(FrontPanel panel) => panels.Remove(panel);

    protected override void OnFrame()
    {
        if (panels.Count == 0)
            return;
        if (Input.TakePress(Key.Escape))
            panels[^1].OnEscape();
        else if (Input.TakePress(Key.Enter) || Input.TakePress(Key.KeypadEnter))
            panels[^1].OnEnter();
    }

    protected override void OnDestroy() => current.Value = null;

    private static FrontLayer Make()
    {
        // Only the rings around a touch lie higher.
        var canvas = Canvas.Make("FrontLayer", order: 900);
        World.Current.Keep(canvas.Owner);
        return canvas.Owner.Add<FrontLayer>();
    }
}
