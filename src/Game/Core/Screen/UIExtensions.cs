using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Only for whoever builds on the game, which itself uses <c>Button.OnClick</c>.</summary>
public static class UIExtensions
{
    public static void SetOnClick(this Button button, Action<SceneObject>? handler) => button.OnClick.Add(() => handler?.Invoke(button.Owner));

    /// <summary>Makes the object a button if it is none.</summary>
    public static void SetOnClick(this SceneObject obj, Action<SceneObject>? handler) => (obj.Get<Button>() ?? obj.Add<Button>()).SetOnClick(handler);
}
