using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Looks along its object's forward. Several draw one after the other, lower <see cref="Order"/> first.</summary>
public sealed class Camera : Component
{
    /// <summary>Bits of the layers it sees: all but that of <see cref="ModelView"/>.</summary>
    public int layerMask = ~(1 << ModelView.Layer);

    [Authored]
    public int Order
    {
        get;
        set
        {
            field = value;
            if (IsActiveAndEnabled)
                World.Module<CameraModule>().Sort();
        }
    }

    /// <summary>Part of the picture it fills, as fractions: x, y of the lower left corner, width, height.</summary>
    public Vector4 viewport = new(0, 0, 1, 1);

    /// <summary>Upright opening angle in degrees.</summary>
    public float fieldOfView = 60;

    /// <summary>Half the height seen, in metres, for a camera without perspective; 0 means with perspective.</summary>
    public float orthographicSize;

    public float near = 0.05f;

    public float far = 300;

    /// <summary>
    /// Metres. Things nearer to the camera than this throw no shadow on what it shows, so that the player's head doesn't darken the hands.
    /// </summary>
    public float overlooksShadowsWithin;

    /// <summary>
    /// Share of its colour that the light of sun, sky and ground loses on what this camera shows, and of its gloss that paint does: under a pink
    /// sky a blue gun in the player's hands would be grey.
    /// </summary>
    public float sparesPaint;

    /// <summary>Moves the picture's centre off the axis, in fractions of its size.</summary>
    public Vector2 lensShift;

    public ClearMode clear;

    /// <summary>Draws with every pixel where the options save some: for small pictures of single things.</summary>
    public bool isSharp;

    /// <summary>Its opacity counts where the camera draws into a texture.</summary>
    public Color background = Color.Black;

    /// <summary>What it draws into; null is the screen.</summary>
    [NotAuthored]
    public RenderTexture? target;

    /// <summary>The enabled camera with the lowest order that draws on the screen: sound and markers follow it.</summary>
    public static Camera? Main => World.Current.Module<CameraModule>().Main;

    /// <summary>The picture it draws into: the screen in reference pixels, or a texture's own pixels.</summary>
    public Vector2 TargetSize => target is null ? World.Module<CameraModule>().ScreenSize : new Vector2(target.Width, target.Height);

    /// <summary>Width to height of its part of the picture.</summary>
    public float Aspect => TargetSize.X * viewport.Z / Math.Max(1, TargetSize.Y * viewport.W);

    public Matrix4x4 View
    {
        get
        {
            var transform = Transform;
            return Matrix4x4.CreateLookTo(transform.Position, transform.Forward, transform.Up);
        }
    }

    public Matrix4x4 Projection
    {
        get
        {
            var top = orthographicSize > 0 ? orthographicSize : near * MathF.Tan(float.DegreesToRadians(fieldOfView) / 2);
            var right = top * Aspect;
            var (x, y) = (2 * lensShift.X * right, 2 * lensShift.Y * top);
            return orthographicSize > 0
                ? Matrix4x4.CreateOrthographicOffCenter(x - right, x + right, y - top, y + top, near, far)
                : Matrix4x4.CreatePerspectiveOffCenter(x - right, x + right, y - top, y + top, near, far);
        }
    }

    /// <summary>x and y from 0 to 1 inside the view, from the lower left; z is the distance ahead, below 0 behind.</summary>
    public Vector3 WorldToViewport(Vector3 point)
    {
        var seen = Vector4.Transform(new Vector4(point, 1), View);
        var clip = Vector4.Transform(seen, Projection);
        var w = clip.W == 0 ? 1e-6f : clip.W;
        return new Vector3((clip.X / w + 1) / 2, (clip.Y / w + 1) / 2, -seen.Z);
    }

    public Vector3 WorldToScreen(Vector3 point)
    {
        var at = WorldToViewport(point);
        return new Vector3((viewport.X + at.X * viewport.Z) * TargetSize.X, (viewport.Y + at.Y * viewport.W) * TargetSize.Y, at.Z);
    }

    /// <summary>The place at this distance ahead that is seen at the viewport point.</summary>
    public Vector3 ViewportToWorld(Vector3 point)
    {
        var (from, direction) = ViewportRay(new Vector2(point.X, point.Y));
        var ahead = Vector3.Dot(direction, Transform.Forward);
        return from + direction * ((point.Z - Vector3.Dot(from - Transform.Position, Transform.Forward)) / ahead);
    }

    /// <summary>Where a screen point looks from and to; the direction has length 1.</summary>
    public (Vector3 From, Vector3 Direction) ScreenRay(Vector2 point) => ViewportRay(ScreenToViewport(point));

    public (Vector3 From, Vector3 Direction) ViewportRay(Vector2 point)
    {
        Matrix4x4.Invert(View * Projection, out var inverse);
        var a = Vector4.Transform(new Vector4(point.X * 2 - 1, point.Y * 2 - 1, 0, 1), inverse);
        var b = Vector4.Transform(new Vector4(point.X * 2 - 1, point.Y * 2 - 1, 1, 1), inverse);
        var from = new Vector3(a.X, a.Y, a.Z) / a.W;
        return (from, Vector3.Normalize(new Vector3(b.X, b.Y, b.Z) / b.W - from));
    }

    private Vector2 ScreenToViewport(Vector2 point) =>
        new((point.X / TargetSize.X - viewport.X) / viewport.Z, (point.Y / TargetSize.Y - viewport.Y) / viewport.W);

    protected internal override void OnEnable() => World.Module<CameraModule>().Add(this);

    protected internal override void OnDisable() => World.Module<CameraModule>().Remove(this);
}
