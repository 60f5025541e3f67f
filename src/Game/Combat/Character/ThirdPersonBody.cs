using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>The body that all others see. Of his own a player sees the shadow.</summary>
public sealed class ThirdPersonBody : PoolableBehaviour
{
    /// <summary>The light around friends and foes; its opacity is the strength.</summary>
    public Color friendRim = new(0.25f, 0.63f, 1, 0.9f);

    /// <inheritdoc cref="friendRim"/>
    public Color enemyRim = new(1, 0.25f, 0.2f, 1.1f);

    private readonly List<Renderer> renderers = [];
    private SceneObject? character;

    public bool IsVisible { get; private set; } = true;

    public void SetVisible(bool isVisible)
    {
        IsVisible = isVisible;
        renderers.Clear();
        Owner.GetAllInChildren(renderers, evenInactive: true);
        foreach (var renderer in renderers)
            renderer.isOnlyShadow = !isVisible && renderer is not GroundShadow;
    }

    public void ShowSide(bool isFriend) => Light(isFriend ? friendRim : enemyRim);

    public override void PoolAwake()
    {
        base.PoolAwake();
        character = Owner.GetInParents<CharacterLocomotion>()?.Owner;
        // What he takes into his hands is to vanish with them.
        if (character is not null)
            NamedEvents.Register(character, CharacterEvents.UpdateItemSet, OnItemsChanged);
    }

    public override void PoolDispose()
    {
        if (character is not null)
            NamedEvents.Unregister(character, CharacterEvents.UpdateItemSet, OnItemsChanged);
        SetVisible(true);
        Light(Color.Clear);
        base.PoolDispose();
    }

    private void Light(Color rim)
    {
        renderers.Clear();
        Owner.GetAllInChildren(renderers, evenInactive: true);
        foreach (var renderer in renderers)
            renderer.rim = rim;
    }

    private void OnItemsChanged(int category, int set) => SetVisible(IsVisible);
}
