using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;

namespace Sixfold.Game.Hud;

/// <summary>Shows the harm that the player does as numbers at the place of the hit.</summary>
public sealed class DealDamageMonitor : CharacterMonitor
{
    /// <summary>So many places are looked at for each number.</summary>
    private const int Tries = 48;

    /// <summary>Metres from the middle of a body to its elbows.</summary>
    private const float HalfBody = 0.35f;

    /// <summary>Reference pixels from one number to the next below it.</summary>
    private const float NumberHeight = 32;

    /// <summary>Reference pixels that a number leaves at most to a victim right before the player's eyes.</summary>
    private const float MostRoom = 300;

    /// <summary>A <see cref="DamageText"/>.</summary>
    public SceneObject? DamageTextPrefab;

    /// <summary>No number hides the place that the player aims at. In reference pixels, as the ranges.</summary>
    public float TextMinOffsetX = 20;

    public Vector2 TextRandomOffsetX = new(-40, 40);
    public Vector2 TextRandomOffsetY = new(0, 100);

    /// <summary>Metres above the feet.</summary>
    public float TopOffset = 1.8f;

    /// <summary>The numbers of this frame.</summary>
    private readonly List<(SceneObject Victim, DamageText? Number)> now = [];

    private long frame;

    protected override void Listen(SceneObject character, EventListener ears)
    {
        base.Listen(character, ears);
        ears.Hear(character, CharacterEvents.DealDamage, OnDealDamage);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        now.Clear();
        for (var i = Transform.ChildCount - 1; i >= 0; i--)
            ObjectPool.Return(Transform.GetChild(i).Owner);
    }

    private void OnDealDamage(float amount, bool shield, bool isHeadShot, SceneObject target)
    {
        if (DamageTextPrefab is null || CameraObject?.Get<Camera>() is not { } camera || !IsActiveAndEnabled)
            return;
        if (frame != Time.FrameCount)
            now.Clear();
        frame = Time.FrameCount;
        // The pellets of a shot are one number for each victim, or nobody could read them.
        foreach (var (victim, known) in now)
        {
            if (victim != target)
                continue;
            known?.Add(amount, shield, isHeadShot);
            return;
        }
        var anchor = target.Transform.Position + new Vector3(0, TopOffset, 0);
        ScreenPlace.TryFind(camera, anchor, out var middle);
        ScreenPlace.TryFind(camera, anchor + camera.Transform.Right * HalfBody, out var side);
        var offset = FindRoom(middle, Math.Clamp(side.X - middle.X, 0, MostRoom));
        var number = ObjectPool.Take(DamageTextPrefab, Vector3.Zero, Quaternion.Identity, Transform).Get<DamageText>();
        number?.Initialize(amount, shield, isHeadShot, anchor, offset, camera);
        now.Add((target, number));
    }

    /// <summary>The nearest of a few places around the victim that hides no other number, or the freest, so that hits in quick succession can all be read.</summary>
    /// <param name="victim">Where its head is seen.</param>
    /// <param name="halfBody">How far it reaches to both sides, which no number hides.</param>
    private Vector3 FindRoom(Vector3 victim, float halfBody)
    {
        var (best, most) = (Vector3.Zero, float.MinValue);
        for (var i = 0; i < Tries; i++)
        {
            var x = URandom.visual.Range(TextRandomOffsetX.X, TextRandomOffsetX.Y);
            x = x > 0 ? Math.Max(TextMinOffsetX, x) : Math.Min(-TextMinOffsetX, x);
            var offset = new Vector3(x + MathF.CopySign(halfBody, x), URandom.visual.Range(TextRandomOffsetY.X, TextRandomOffsetY.Y), 0);
            var room = NumberHeight;
            for (var other = 0; other < Transform.ChildCount; other++)
            {
                var way = Transform.GetChild(other).Position - victim - offset;
                // A number is twice as wide as high.
                room = Math.Min(room, Math.Max(MathF.Abs(way.X) / 2, MathF.Abs(way.Y)));
            }
            // Where there is room enough, only the way to the victim counts.
            var worth = room < NumberHeight ? room - NumberHeight : 1 / (1 + offset.Length());
            if (worth > most)
                (best, most) = (offset, worth);
        }
        return best;
    }
}
