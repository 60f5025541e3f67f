using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Arsenal;

/// <summary>The card of an item of the catalogue.</summary>
public abstract class ArsenalItem : DIBehaviour
{
    public ItemRecord? ItemRecord { get; protected set; }
}
