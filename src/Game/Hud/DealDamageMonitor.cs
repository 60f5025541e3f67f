using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;

namespace Sixfold.Game.Hud;

/// <summary>Shows the harm that the player does as numbers at the place of the hit.</summary>
public sealed class DealDamageMonitor : CharacterMonitor
{
    /// <summary>So many places are looked at for each number.</summary>
    private const int Tries = 8;

    /// <summary>A <see cref="DamageText"/>.</summary>
    public SceneObject? DamageTextPrefab;

    /// <summary>No number hides the place that the player aims at. In reference pixels, as the ranges.</summary>
    public float TextMinOffsetX = 20;

    public Vector2 TextRandomOffsetX = new(-40, 40);
    public Vector2 TextRandomOffsetY = new(0, 100);

    /// <summary>Metres above the feet.</summary>
    public float TopOffset = 1.8f;

    protected override void Listen(SceneObject character, EventListener ears)
    {
        base.Listen(character, ears);
        ears.Hear(character, CharacterEvents.DealDamage, OnDealDamage);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        for (var i = Transform.ChildCount - 1; i >= 0; i--)
            ObjectPool.Return(Transform.GetChild(i).Owner);
    }

    private void OnDealDamage(float amount, bool shield, bool isHeadShot, SceneObject target)
    {
        if (DamageTextPrefab is null || CameraObject?.Get<Camera>() is not { } camera || !IsActiveAndEnabled)
            return;
        var anchor = target.Transform.Position + new Vector3(0, TopOffset, 0);
        ScreenPlace.TryFind(camera, anchor, out var seenAt);
        var offset = FindRoom(seenAt);
        var text = ObjectPool.Take(DamageTextPrefab, Vector3.Zero, Quaternion.Identity, Transform);
        text.Get<DamageText>()?.Initialize(amount, shield, isHeadShot, anchor, offset, camera);
    }

    /// <summary>The freest of a few places around the victim, so that hits in quick succession can all be read.</summary>
    private Vector3 FindRoom(Vector3 victim)
    {
        var (best, most) = (Vector3.Zero, -1f);
        for (var i = 0; i < Tries; i++)
        {
            var x = URandom.visual.Range(TextRandomOffsetX.X, TextRandomOffsetX.Y);
            x = x > 0 ? Math.Max(TextMinOffsetX, x) : Math.Min(-TextMinOffsetX, x);
            var offset = new Vector3(x, URandom.visual.Range(TextRandomOffsetY.X, TextRandomOffsetY.Y), 0);
            var room = float.MaxValue;
            foreach (var other in Transform.Children)
            {
                var way = other.Position - victim - offset;
                // A number is twice as wide as high.
                room = Math.Min(room, way.X * way.X + 4 * way.Y * way.Y);
            }
            if (room > most)
                (best, most) = (offset, room);
        }
        return best;
    }
}
