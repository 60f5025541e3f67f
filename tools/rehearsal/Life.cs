using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Rehearsal;

/// <summary>What has happened to a fighter since the present life began.</summary>
internal sealed class Life(Vector3 home)
{
    /// <summary>Seconds without a hit after which a fight is over.</summary>
    private const float Rest = 4;

    /// <summary>Cosine of half the angle that a player sees on the screen.</summary>
    private const float View = 0.7f;

    private readonly double start = Time.Now;
    private readonly HashSet<SceneObject> foes = [];
    private double firstHit, lastHit = double.NegativeInfinity;
    private double alone = Time.Now;
    private bool isFromBehind, isAnswered;

    /// <summary>Seconds since the fighter last had to do with an enemy.</summary>
    public float Alone => Time.Since(alone);

    public void MeetFoe() => alone = Time.Now;

    public void TakeHit(Transform own, SceneObject by)
    {
        MeetFoe();
        if (Time.Now - lastHit > Rest)
        {
            foes.Clear();
            (firstHit, isAnswered) = (Time.Now, false);
            isFromBehind = !IsInView(own, by.Transform.Position);
        }
        lastHit = Time.Now;
        foes.Add(by);
    }

    public void Fire()
    {
        MeetFoe();
        isAnswered = true;
    }

    public Fall End(Vector3 place, string? gun, string? ownGun, float distance) => new()
    {
        Place = place,
        Gun = gun,
        OwnGun = ownGun,
        Distance = distance,
        Life = Time.Since(start),
        Fight = Time.Since(firstHit),
        IsFromBehind = isFromBehind,
        IsAnswered = isAnswered,
        Foes = foes.Count,
        IsAtHome = IsClear(home, place),
    };

    public static bool Sees(Transform own, Vector3 place) => IsInView(own, place) && IsClear(own.Position, place);

    private static bool IsInView(Transform own, Vector3 place) =>
        place != own.Position && Vector3.Dot(Vector3.Normalize(place - own.Position), own.Forward) > View;

    public static bool IsClear(Vector3 from, Vector3 to)
    {
        var eyes = new Vector3(0, 1.6f, 0);
        return !Physics.LineCast(from + eyes, to + eyes, out _, World.Current.Content.LayerMask("Map", "Props"));
    }
}
