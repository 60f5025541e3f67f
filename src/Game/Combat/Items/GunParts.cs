using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>
/// Moves what moves on a gun, by the names that models use: "Slide" or "Bolt", "Pump", "Barrels", "Cylinder", and the "Magazine", which goes
/// with the hand that changes it. A gun that takes its rounds one by one has one of them in place of the magazine.
/// </summary>
public sealed class GunParts : Component
{
    /// <summary>Metres that slide and pump go back.</summary>
    private const float SlideWay = 0.032f, PumpWay = 0.07f;

    /// <summary>Of a cylinder.</summary>
    private const int Chambers = 6;

    /// <summary>Degrees a second that barrels turn under fire, and what is left of it after a second without, as e^-x.</summary>
    private const float SpinSpeed = 1500, SpinLoss = 2.2f;

    /// <summary>When a single round is in the gun, as a share of the time for one.</summary>
    internal const float ShellIsIn = 0.72f;

    /// <summary>Rounds stick out between thumb and forefinger.</summary>
    private static readonly Vector3 RoundInHand = new(0, 0.052f, -0.05f);

    private static readonly Quaternion RoundTurn = Angles.ToRotation(new Vector3(50, 0, 0));

    /// <summary>How the clips turn the hand that closes around a magazine, seen from the gun, and how far the magazine's upper end is above it.</summary>
    private static readonly Quaternion Grip = Quaternion.Normalize(new Quaternion(0.103f, -0.267f, 0.117f, 0.951f));

    private static readonly Vector3 AboveGrip = new(0, 0.1f, 0);

    /// <summary>From the middle of the fist to its lower edge. A magazine that ends above it lies inside the hand.</summary>
    private const float FistBelow = 0.03f;

    private Transform? slide, pump, barrels, cylinder, magazine, hand;
    private Vector3 slideHome, pumpHome, cylinderHome, magazineHome, inHand, intoHand;
    private Quaternion magazineTurn, turnInHand;
    private double firedAt = double.NegativeInfinity, reloadAt = double.PositiveInfinity, presentedAt = double.PositiveInfinity;
    private float duration = 1, spin;
    // The magazine's lower end, in the magazine's own space.
    private float magazineEnd;
    private int rounds, chamber;
    private bool isDry, isHeld;

    /// <summary>A shot.</summary>
    /// <param name="isLast">Nothing is left to load: the slide stays back until the reload lets it go.</param>
    public void Fire(bool isLast)
    {
        (firedAt, isDry, spin) = (Time.Now, isLast, SpinSpeed);
        chamber = (chamber + 1) % Chambers;
        reloadAt = double.PositiveInfinity;
    }

    /// <param name="seconds">All of it.</param>
    /// <param name="singleRounds">How many go in one by one; 0 for a magazine.</param>
    public void Reload(float seconds, int singleRounds) => (reloadAt, duration, rounds) = (Time.Now, seconds, singleRounds);

    public void StopReload() => reloadAt = double.PositiveInfinity;

    /// <summary>
    /// When the player inspects the gun, turns its drum or barrels and draws its slide, as the hands' clips show one side and then the other.
    /// </summary>
    public void Present(bool isPresented) => presentedAt = isPresented ? Time.Now : double.PositiveInfinity;

    /// <summary>Does the same as the gun in the other hand, but for shots.</summary>
    public void MoveWith(GunParts other)
    {
        (reloadAt, duration, rounds, presentedAt) = (other.reloadAt, other.duration, other.rounds, other.presentedAt);
        isDry &= other.isDry;
    }

    protected override void OnCreate()
    {
        slide = (Owner.FindDeep("Slide") ?? Owner.FindDeep("Bolt"))?.Transform;
        pump = Owner.FindDeep("Pump")?.Transform;
        barrels = Owner.FindDeep("Barrels")?.Transform;
        cylinder = Owner.FindDeep("Cylinder")?.Transform;
        magazine = Owner.FindDeep("Magazine")?.Transform;
        (slideHome, pumpHome) = (slide?.LocalPosition ?? default, pump?.LocalPosition ?? default);
        cylinderHome = cylinder?.LocalPosition ?? default;
        (magazineHome, magazineTurn) = (magazine?.LocalPosition ?? default, magazine?.LocalRotation ?? Quaternion.Identity);
        if (magazine?.Get<MeshRenderer>() is { Model: { } model } renderer)
            magazineEnd = model.Nodes.FirstOrDefault(node => node.Name == renderer.Part)?.Mesh?.Bounds.Min.Y ?? 0;
    }

    protected override void OnEnable() => (firedAt, reloadAt, presentedAt, spin) = (double.NegativeInfinity, double.PositiveInfinity, double.PositiveInfinity, 0);

    protected override void OnLateFrame()
    {
        var share = Time.Since(reloadAt) / duration;
        var since = Time.Since(firedAt);
        var shown = Time.Since(presentedAt);
        if (share is >= ReloadMoments.ShutterOff and < 1)
            isDry = false;
        if (slide is not null)
        {
            var pulled = rounds == 0 ? Ramp(share, ReloadMoments.PullBolt, ReloadMoments.ShutterOff) - Ramp(share, ReloadMoments.ShutterOff, ReloadMoments.ShutterOff + 0.02f) : 0;
            var kicked = isDry ? Ramp(since, 0, 0.03f) : Ramp(since, 0, 0.03f) - Ramp(since, 0.03f, 0.1f);
            var drawn = Ramp(shown, 1.75f, 2) - Ramp(shown, 2.25f, 2.3f);
            slide.LocalPosition = slideHome + new Vector3(0, 0, SlideWay * Math.Max(drawn, Math.Max(pulled, kicked)));
        }
        if (pump is not null)
            pump.LocalPosition = pumpHome + new Vector3(0, 0, PumpWay * (Ramp(since, 0.1f, 0.19f) - Ramp(since, 0.2f, 0.3f)));
        if (shown is > 0.5f and < 0.9f)
            spin = SpinSpeed / 2;
        if (barrels is not null && spin > 1)
        {
            barrels.Rotate(Vector3.UnitZ, spin * Time.Delta);
            spin *= MathF.Exp(-SpinLoss * Time.Delta);
        }
        if (cylinder is not null)
            MoveCylinder(share, since, shown);
        MoveMagazine(share);
    }

    /// <summary>It goes on by one chamber with each shot and swings out to be filled.</summary>
    private void MoveCylinder(float share, float since, float shown)
    {
        var open = Ramp(share, ReloadMoments.ShutterOn, ReloadMoments.GrabClip) - Ramp(share, ReloadMoments.PullBolt, ReloadMoments.ShutterOff);
        cylinder!.LocalPosition = cylinderHome + new Vector3(-0.034f, -0.012f, 0) * open;
        cylinder.LocalAngles = new Vector3(0, 0, (chamber - 1 + Ramp(since, 0, 0.12f)) * 360f / Chambers + 1080 * MathF.Sqrt(Ramp(shown, 0.5f, 1.5f)));
    }

    private void MoveMagazine(float share)
    {
        if (magazine is null)
            return;
        var isOut = rounds > 0 ? share is >= 0 and < 1 && share * rounds % 1 < ShellIsIn : share is >= ReloadMoments.GrabClip and < ReloadMoments.AttachClip;
        if (isOut && !isHeld)
            Take(magazine, isLate: share > ReloadMoments.DetachClip);
        isHeld = isOut;
        if (!isOut)
        {
            (magazine.LocalPosition, magazine.LocalRotation) = (magazineHome, magazineTurn);
            magazine.Owner.SetActive(true);
        }
        else if (hand.Exists())
        {
            // The palm pushes it home.
            var held = Ramp(share, ReloadMoments.DetachClip, ReloadMoments.DetachClip + 0.05f) - Ramp(share, ReloadMoments.AttachClip - 0.03f, ReloadMoments.AttachClip);
            magazine.SetPlace(hand.ToWorld(inHand + intoHand * held), hand.Rotation * turnInHand);
        }
        else
        {
            // The hand can't take it, so it drops out, and the next one sits in the gun when that is seen again.
            var fallen = (share - ReloadMoments.GrabClip) * duration;
            magazine.LocalPosition = magazineHome + new Vector3(0, -5 * fallen * fallen - 0.2f * fallen, 0);
            magazine.Owner.SetActive(fallen < 0.35f);
        }
    }

    /// <summary>From here on it stays where the hand has it.</summary>
    /// <param name="magazine">Or a round.</param>
    /// <param name="isLate">After a long frame: the hand has left the gun already.</param>
    private void Take(Transform magazine, bool isLate)
    {
        hand = Owner.GetInParents<Animator>()?.Owner.GetAllInChildren<ItemSlot>(evenInactive: true).Find(static slot => slot.ID == 1)?.Transform;
        if (hand is { ChildCount: > 0 })
            hand = null;
        if (hand is null)
            return;
        if (rounds > 0 || cylinder is not null)
            (inHand, turnInHand) = (RoundInHand, RoundTurn);
        else if (isLate)
            (inHand, turnInHand) = (Vector3.Transform(AboveGrip, Quaternion.Inverse(Grip)), Quaternion.Inverse(Grip) * magazineTurn);
        else
            (inHand, turnInHand) = (hand.ToLocal(magazine.Position), Quaternion.Inverse(hand.Rotation) * magazine.Rotation);
        var up = Vector3.Transform(Vector3.UnitY, turnInHand);
        intoHand = rounds > 0 || cylinder is not null ? Vector3.Zero : up * -Math.Max(0, Vector3.Dot(inHand, up) + magazineEnd + FistBelow);
    }

    private static float Ramp(float at, float from, float to) => Math.Clamp((at - from) / (to - from), 0, 1);
}
