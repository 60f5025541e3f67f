using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Ui;

/// <summary>Shows something to buy.</summary>
public abstract class ProductView : Component
{
    public abstract void Init(ResourceProductSettings settings);
}
