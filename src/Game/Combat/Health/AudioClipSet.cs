using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>Sounds for one thing that happens often: one of them is played each time.</summary>
public sealed class AudioClipSet
{
    /// <summary>Share by which the pitch differs from one time to the next: a burst of the very same shot sounds like a machine's fault.</summary>
    private const float Variety = 0.035f;

    public List<AudioClip> clips = [];

    private int last;

    public AudioClipSet() { }

    /// <param name="clips">Missing ones are left out.</param>
    public AudioClipSet(params IEnumerable<AudioClip?> clips) => this.clips = [.. clips.OfType<AudioClip>()];

    /// <summary>Plays at the object and moves with it, never the same twice in a row. An empty set is silent.</summary>
    public void Play(SceneObject on, float volume = 1)
    {
        if (clips.Count == 0)
            return;
        if (clips.Count > 1)
            last = (last + URandom.audio.Range(1, clips.Count)) % clips.Count;
        AudioManager.Play(on, clips[last % clips.Count], volume, URandom.audio.Range(1 - Variety, 1 + Variety));
    }
}
