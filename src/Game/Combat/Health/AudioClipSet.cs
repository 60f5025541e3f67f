using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>Sounds for one thing that happens often: one of them is played each time.</summary>
public sealed class AudioClipSet
{
    /// <summary>Share by which the pitch differs from one time to the next: a burst of the very same shot sounds like a machine's fault.</summary>
    private const float Variety = 0.035f;

    public List<AudioClip> clips = [];

    private int last, before;

    public AudioClipSet() { }

    /// <param name="clips">Missing ones are left out.</param>
    public AudioClipSet(params IEnumerable<AudioClip?> clips) => this.clips = [.. clips.OfType<AudioClip>()];

    /// <summary>
    /// Plays at the object and moves with it, never the same twice in a row, and of four or more none that was among the last two. An empty
    /// set is silent.
    /// </summary>
    public void Play(SceneObject on, float volume = 1)
    {
        if (clips.Count == 0)
            return;
        AudioManager.Play(on, clips[Next()], volume, RandomPitch());
    }

    /// <summary>Plays the next one by the caller's own source, in place of what that one plays.</summary>
    public void PlayBy(AudioSource source)
    {
        if (clips.Count == 0)
            return;
        (source.Clip, source.Pitch) = (clips[Next()], RandomPitch());
        source.Play();
    }

    private static float RandomPitch() => URandom.audio.Range(1 - Variety, 1 + Variety);

    private int Next()
    {
        if (clips.Count == 1)
            return 0;
        int next;
        do
            next = URandom.audio.Range(0, clips.Count);
        while (next == last || (next == before && clips.Count > 3));
        (before, last) = (last, next);
        return next;
    }
}
