using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Combat;

/// <summary>Plays the sounds of a match where they arise. While the player has the sound off, it plays none.</summary>
public sealed class AudioManager : DIBehaviour
{
    /// <summary>Metres at which a sound is lost.</summary>
    private const float Reach = 30;

    /// <inheritdoc cref="Reach"/>
    private const float ReachOfThings = 20;

    private static readonly PerWorld<AudioManager?> instance = new();

    private readonly List<AudioSource> sources = [];
    [Inject] private readonly ISoundService soundService = null!;

    private static AudioManager Instance => instance.Value.Exists() ? instance.Value : instance.Value = new SceneObject("AudioManager").Add<AudioManager>();

    /// <summary>At an object, and along with it.</summary>
    public static void Play(SceneObject on, AudioClip clip, float volume = 1, float pitch = 1) => Instance.PlayOn(on, clip, volume, pitch);

    /// <summary>Plays for the local player only, wherever the character is.</summary>
    public static void PlayHere(AudioClip clip, float volume = 1) => Instance.PlayOn(Instance.Owner, clip, volume);

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.SetUISoundsEnabled, OnSoundsEnabled);
    }

    private void PlayOn(SceneObject thing, AudioClip clip, float volume, float pitch = 1)
    {
        if (soundService.IsEnabled && !thing.IsDestroyed)
            SourceOf(thing).PlayOnce(clip, volume, pitch);
    }

    private AudioSource SourceOf(SceneObject thing)
    {
        if (thing.Get<AudioSource>() is { } known)
            return known;
        var made = thing.Add<AudioSource>();
        (made.Output, made.SpatialBlend, made.MinDistance) = (GameAudioSettings.Instance.soundChannel, thing == Owner ? 0 : 1, 2);
        made.MaxDistance = thing == Owner ? Reach : ReachOfThings;
        sources.RemoveAll(source => source.IsDestroyed);
        sources.Add(made);
        return made;
    }

    private void OnSoundsEnabled(NotificationType type, NotificationParams? data)
    {
        if (data?.GetData is not false)
            return;
        foreach (var source in sources)
            if (source.Exists())
                source.Stop();
    }
}
