using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>The template of a view.</summary>
public sealed class ViewTemplate
{
    public ViewName name;
    public SceneObject? prefab;
}
