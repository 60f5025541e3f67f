using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Remembers the components that it found on its object. Only for whoever builds on the game, which itself uses <c>Get</c>.</summary>
public abstract class CachedBehaviour : Component
{
    private AudioSource? audioSource;
    private Collider? collider;
    private RigidBody? rigidBody;

    public RectTransform? CachedRectTransform => Transform as RectTransform;

    public AudioSource? CachedAudioSource => Find(ref audioSource);

    public Collider? CachedCollider => Find(ref collider);

    public RigidBody? CachedRigidBody => Find(ref rigidBody);

    private T? Find<T>(ref T? known) where T : Component => known.Exists() ? known : known = Get<T>();
}
