using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Hud;

/// <summary>A ribbon of arrows on the ground that run the way to go, as far as the next goal.</summary>
public sealed class TutorialPathView : Component
{
    public Material? pathMaterial;

    /// <summary>Metres a second that the arrows run.</summary>
    public float speed = 1.2f;

    /// <summary>The whole way, in the object's own space.</summary>
    public List<Vector3> points = [];

    public float width = 0.7f;

    private ModelRenderer? ribbon;

    /// <summary>The point that the ribbon ends at; the next one begins there.</summary>
    private int reached;

    /// <summary>Shows the way from the last goal to this one.</summary>
    public void LeadTo(Vector3 goal)
    {
        if (pathMaterial is null || points.Count < 2)
            return;
        var local = Transform.ToLocal(goal);
        var end = points.IndexOf(points.MinBy(point => Vector3.DistanceSquared(point, local)));
        if (end <= reached)
            return;
        if (ribbon is null)
        {
            ribbon = Owner.Add<ModelRenderer>();
            ribbon.castsShadow = false;
        }
        ribbon.Model = Model.FromMesh(MakeRibbon(points[reached..(end + 1)]), pathMaterial);
        reached = end;
    }

    protected override void OnFirstFrame()
    {
        if (pathMaterial is not null)
            pathMaterial.TextureOffset = Vector2.One;
    }

    protected override void OnFrame()
    {
        if (pathMaterial is not null)
            pathMaterial.TextureOffset -= new Vector2(speed * Time.Delta, 0);
    }

    /// <summary>The texture's x runs along it in metres, its y across from 0 to 1.</summary>
    private Mesh MakeRibbon(List<Vector3> points)
    {
        var (corners, places, indices) = (new Vector3[points.Count * 2], new Vector2[points.Count * 2], new int[(points.Count - 1) * 6]);
        var length = 0f;
        for (var i = 0; i < points.Count; i++)
        {
            var ahead = Vector3.Normalize(points[Math.Min(i + 1, points.Count - 1)] - points[Math.Max(i - 1, 0)]);
            var aside = Vector3.Normalize(Vector3.Cross(ahead, Vector3.UnitY)) * width / 2;
            (corners[i * 2], corners[i * 2 + 1]) = (points[i] - aside, points[i] + aside);
            length += i > 0 ? Vector3.Distance(points[i], points[i - 1]) : 0;
            (places[i * 2], places[i * 2 + 1]) = (new Vector2(length, 0), new Vector2(length, 1));
        }
        for (var i = 0; i < points.Count - 1; i++)
            ((int[])[i * 2, i * 2 + 1, i * 2 + 3, i * 2, i * 2 + 3, i * 2 + 2]).CopyTo(indices, i * 6);
        return Mesh.Create("Path", corners, indices, uvs: places);
    }
}
