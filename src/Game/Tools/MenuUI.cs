using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tools;

/// <summary>A button for each scene of a list. It outlives the scenes that it loads.</summary>
public sealed class MenuUI : Component
{
    /// <summary>Hidden once a scene is chosen.</summary>
    [Authored] private SceneObject? _menu = null;

    [Authored] private Transform? _content = null;

    /// <summary>Copied for each scene.</summary>
    [Authored] private Button? _levelButton = null;

    /// <summary>Names of scenes, in the order of their buttons.</summary>
    [Authored] private List<string> _levels = [];

    /// <summary>Puts scenes before those that content names. Call it before the first frame.</summary>
    internal void Offer(IEnumerable<string> levels) => _levels.InsertRange(0, levels);

    protected override void OnCreate() => World.Keep(Owner);

    protected override void OnFirstFrame()
    {
        foreach (var level in _levels)
        {
            var button = _levelButton!.Copy(_content!);
            button.Owner.SetActive(true);
            button.Owner.Name = level;
            button.Owner.GetInChildren<Label>(evenInactive: true).Write(level);
            button.OnClick.Add(() =>
            {
                _menu.SafeSetActive(false);
                World.LoadScene(level);
            });
        }
    }
}
