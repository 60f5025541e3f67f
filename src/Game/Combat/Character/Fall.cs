using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>How dying characters fall: away from the shot where there is room to lie, otherwise to the side with more room.</summary>
internal static class Fall
{
    /// <summary>The directions in the order of the animators' numbers, as the body sees them: x to the right, y ahead.</summary>
    private static readonly Vector2[] Ways = [new(0, 1), new(0, -1), new(-1, 0), new(1, 0)];

    /// <summary>In which order the directions are tried for a fall forward and for one on the back.</summary>
    private static readonly int[] Ahead = [0, 3, 2, 1], Back = [1, 2, 3, 0];

    /// <summary>
    /// Where head, hands and feet of the lying body are, from the place where it stood: to the right of the fall, and along it.
    /// </summary>
    private static readonly Vector2[] Ends = [new(0, 1.35f), new(-0.65f, 1), new(0.65f, 1), new(-0.25f, -0.3f), new(0.25f, -0.3f)];

    /// <summary>Metres along the fall.</summary>
    private const float Middle = 0.5f;

    /// <summary>Metres above the ground at which room is looked for: above a step, but below things that a body can lean against.</summary>
    private const float Height = 0.35f;

    /// <param name="body">The body of the dying character.</param>
    /// <param name="place">Where its feet come to rest.</param>
    /// <param name="isBack">Whether the hit throws the character on the back.</param>
    /// <returns>From there to the middle of the lying body.</returns>
    public static Vector3 Begin(Animator body, Vector3 place, bool isBack)
    {
        var way = Choose(body.Transform, place + new Vector3(0, Height, 0), isBack ? Back : Ahead);
        body.SetInt("Fall", way);
        body.SetInt("LastPose", URandom.visual.Range(0, 2));
        body.SetBool("Dead", true);
        return Turn(body.Transform, Ways[way]) * Middle;
    }

    private static int Choose(Transform body, Vector3 place, int[] ways)
    {
        var (best, least) = (ways[0], int.MaxValue);
        foreach (var way in ways)
        {
            var (along, right) = (Turn(body, Ways[way]), Turn(body, new Vector2(Ways[way].Y, -Ways[way].X)));
            var blocked = Ends.Count(end => Physics.LineCast(place, place + right * end.X + along * end.Y, out _, World.Current.Content.LayerMask("Map", "Props")));
            if (blocked < least)
                (best, least) = (way, blocked);
        }
        return best;
    }

    private static Vector3 Turn(Transform body, Vector2 way) => body.Right * way.X + body.Forward * way.Y;
}
