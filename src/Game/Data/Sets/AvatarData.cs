/*
 * Pairs an avatar's id with its picture, 0 and null by default.
 */
using Sixfold.Engine;

namespace Sixfold.Game.Data;

public sealed class AvatarData(int id, Sprite? icon)
{
    public int id = id;
    public Sprite? icon = icon;

    public AvatarData() : this(0, null)
    {
    }
}
