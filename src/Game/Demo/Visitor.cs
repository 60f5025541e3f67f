using System.Globalization;
using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Demo;

/// <summary>
/// Walks in first person: WASD, mouse, Shift to run, Space to jump. A click takes the mouse pointer, Escape gives it back. What
/// stands in the middle of the view glows at its edges and is named.
/// </summary>
public sealed class Visitor : Component
{
    public SceneObject? eye;

    public Label? name;

    public float walkSpeed = 3;

    public float runSpeed = 5.5f;

    /// <summary>Upwards, in metres a second.</summary>
    public float jump = 4.6f;

    /// <summary>Degrees for each reference pixel of the mouse.</summary>
    public float sensitivity = 0.12f;

    public Color glow = new(1, 0.71f, 0.18f, 0.9f);

    private readonly List<Renderer> glowing = [];
    private readonly List<Renderer> spare = [];
    private CharacterMover? mover;
    private SceneObject? seen;
    private float yaw, pitch;
    private int shownDistance = -1;

    /// <summary>What he looks at; null for the sky.</summary>
    public SceneObject? Seen => seen;

    protected override void OnCreate()
    {
        mover = Owner.Get<CharacterMover>();
        yaw = Transform.LocalAngles.Y;
    }

    protected override void OnFrame()
    {
        if (mover is null)
            return;
        if (Input.IsPressed(MouseButton.Left))
            Input.IsPointerCaptured = true;
        if (Input.IsPressed(Key.Escape))
            Input.IsPointerCaptured = false;
        if (Input.IsPointerCaptured)
        {
            yaw -= Input.PointerDelta.X * sensitivity;
            pitch = Math.Clamp(pitch + Input.PointerDelta.Y * sensitivity, -85, 85);
        }
        Transform.LocalAngles = new Vector3(0, yaw, 0);
        if (eye is not null)
            eye.Transform.LocalAngles = new Vector3(pitch, 0, 0);
        mover.speed = Input.IsHeld(Key.LeftShift) ? runSpeed : walkSpeed;
        mover.Input = new Vector2(Held(Key.D) - Held(Key.A), Held(Key.W) - Held(Key.S));
        if (Input.IsPressed(Key.Space))
            mover.Jump(jump);

        static int Held(Key key) => Input.IsHeld(key) ? 1 : 0;
    }

    protected override void OnLateFrame()
    {
        if (eye is null)
            return;
        var isHit = Physics.RayCast(eye.Transform.Position, eye.Transform.Forward, out var hit, 60);
        var thing = isHit ? Whole(hit) : null;
        if (thing != seen)
            Mark(thing);
        var distance = isHit ? (int)MathF.Round(hit.Distance * 10) : -1;
        if (name is null || (distance == shownDistance && thing == seen && name.Text.Length > 0 == isHit))
            return;
        shownDistance = distance;
        name.Text = thing is null ? "" : string.Create(CultureInfo.InvariantCulture, $"{thing.Name}  {distance / 10f:0.0} m");
    }

    protected override void OnDisable() => Mark(null);

    /// <summary>A person for his chest, a house for its wall.</summary>
    private static SceneObject Whole(in RayHit hit) =>
        hit.Object.GetInParents<NavAgent>()?.Owner ?? hit.Object.GetInParents<Renderer>()?.Owner ?? hit.Object;

    private void Mark(SceneObject? thing)
    {
        foreach (var renderer in glowing)
            renderer.rim = Color.Clear;
        glowing.Clear();
        seen = thing;
        if (thing is null || !thing.Exists())
            return;
        spare.Clear();
        thing.GetAllInChildren(spare);
        foreach (var renderer in spare)
        {
            renderer.rim = glow;
            glowing.Add(renderer);
        }
    }
}
