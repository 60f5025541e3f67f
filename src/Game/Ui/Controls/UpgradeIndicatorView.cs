using System.Globalization;
using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>Shows an item's level as a row of stars, as a text, or both.</summary>
public sealed class UpgradeIndicatorView : Component
{
    /// <summary>Lies inactive in the container. Its first child is the filled part.</summary>
    public SceneObject? starPrefab;

    public SceneObject? container;

    public Label? textIndicator;

    public void Init(int current, int max)
    {
        Clear();
        for (var i = 0; i < max && starPrefab is not null && container is not null; i++)
        {
            var star = starPrefab.Copy(container.Transform);
            star.Transform.GetChild(0).Owner.SetActive(i < current);
            star.SetActive(true);
        }
        if (textIndicator is not null)
            textIndicator.Text = string.Create(CultureInfo.InvariantCulture, $"{current}/{max}");
    }

    public void Clear()
    {
        if (container is null)
            return;
        for (var i = container.Transform.ChildCount - 1; i >= 0; i--)
            if (container.Transform.GetChild(i).Owner is var star && star != starPrefab)
                star.Destroy();
    }
}
