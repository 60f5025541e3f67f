namespace Sixfold.Game.Core;

/// <summary>A place in double precision. Only for whoever builds on the game, which itself uses <c>Vector3</c>.</summary>
public sealed class DVector3(double x, double y, double z)
{
    public double x = x;
    public double y = y;
    public double z = z;

    public DVector3() : this(0, 0, 0) { }
}
