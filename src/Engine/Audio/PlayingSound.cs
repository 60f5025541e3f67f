using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// One sound on its way. Where it stands follows the world's clock, whether anything is heard or not; a <see cref="Voice"/>
/// makes it heard while it is among the most important ones.
/// </summary>
internal sealed class PlayingSound
{
    /// <summary>Metres a second.</summary>
    private const float SpeedOfSound = 340;

    /// <summary>Metres within which sound arrives at once, since the delay couldn't be heard.</summary>
    private const float AtOnce = 5;

    public AudioClip? Clip;
    public ISampleFeed? Feed;
    public AudioMixerGroup? Output;
    public Curve? DistanceCurve;
    public Transform? Follows;
    public Vector3 Place;
    public float Volume = 1;
    public float Pitch = 1;
    public float SpatialBlend;
    public float MinDistance = 1;
    public float MaxDistance = 30;
    public int Priority = 128;
    public bool Loop;
    public bool Mute;
    public bool IsPlaying;

    /// <summary>The last decision of the module on what is heard before this sound began.</summary>
    public long BegunAfter;

    /// <summary>Made for a single play: goes back to the module at its end.</summary>
    public bool IsOneShot;

    /// <summary>In samples of the clip. Below 0 while it is on its way to the ear.</summary>
    public double Position;

    public Voice? Voice;

    /// <summary>Heard strength and direction (in the listener's space), worked out each frame.</summary>
    public float Gain;

    public Vector3 Direction;

    /// <summary>Metres to the ear; below 0 for what comes from no place.</summary>
    public float Distance = -1;

    /// <summary>0 for all before and beside the ears, up to 1 for what is straight behind. Who looks up doesn't have his own feet behind him.</summary>
    public float Behind => Math.Max(0, Direction.Z) * Math.Clamp(Distance - 1.7f, 0, 1);

    public bool IsOnItsWay => Position < 0;

    public float SafePitch => Pitch > 0 && float.IsFinite(Pitch) ? Math.Min(Pitch, 16) : 0;

    public void CopySettings(PlayingSound from) =>
        (Output, DistanceCurve, SpatialBlend, MinDistance, MaxDistance, Priority, Mute) =
        (from.Output, from.DistanceCurve, from.SpatialBlend, from.MinDistance, from.MaxDistance, from.Priority, from.Mute);

    /// <summary>Lets it arrive at the ear as late as sound does.</summary>
    public void SetOff(Vector3 ear)
    {
        if (Clip is null || Feed is not null || SpatialBlend < 1)
            return;
        var distance = Vector3.Distance(Follows?.Position ?? Place, ear);
        if (distance > AtOnce && distance < MaxDistance)
            Position = -distance / SpeedOfSound * Clip.SampleRate;
    }

    /// <summary>Moves on by so many seconds; false when the sound has come to its end.</summary>
    public bool Advance(float seconds)
    {
        if (Feed is not null)
        {
            if (Voice is null)
                PassUnheard(Feed, seconds);
            return true;
        }
        if (!Clip.Exists())
            return false;
        if (IsOnItsWay)
        {
            // Its first moments are the loudest: none of them may be lost between two frames.
            Position = Math.Min(0, Position + (double)seconds * Clip.SampleRate);
            return true;
        }
        Position += (double)seconds * SafePitch * Clip.SampleRate;
        if (Position < Clip.SampleCount)
            return true;
        if (!Loop || Clip.SampleCount == 0)
            return false;
        Position %= Clip.SampleCount;
        return true;
    }

    public void Locate(Vector3 ear, Quaternion fromEar, float volume)
    {
        Gain = Mute ? 0 : Math.Clamp(Volume, 0, 1) * volume * (Output?.Gain ?? 1);
        Direction = -Vector3.UnitZ;
        var blend = Math.Clamp(SpatialBlend, 0, 1);
        Distance = -1;
        if (blend <= 0)
            return;
        if (Follows is not null)
            Place = Follows.Position;
        var offset = Place - ear;
        var distance = offset.Length();
        if (!float.IsFinite(distance))
        {
            Gain = 0;
            return;
        }
        Distance = distance;
        Gain *= float.Lerp(1, Fade(distance), blend);

        // What is nearer than an arm's length has no side; else the own steps would jump from ear to ear.
        var side = blend * Math.Min(1, distance);
        if (distance > 0.01f)
            Direction = Vector3.Lerp(Direction, Vector3.Transform(offset / distance, fromEar), side);
    }

    private static void PassUnheard(ISampleFeed feed, float seconds)
    {
        Span<short> piece = stackalloc short[480];
        for (var left = (int)(seconds * feed.SampleRate); left > 0; left -= piece.Length)
            feed.Read(piece[..Math.Min(left, piece.Length)]);
    }

    private float Fade(float distance)
    {
        if (distance >= MaxDistance)
            return 0;
        if (DistanceCurve is not null)
            return Math.Clamp(DistanceCurve.Evaluate(distance / MaxDistance), 0, 1);
        var far = Math.Clamp((distance - MinDistance) / Math.Max(0.01f, MaxDistance - MinDistance), 0, 1);
        return (1 - far) * (1 - far);
    }
}
