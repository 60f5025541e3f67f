using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>
/// A part of the match's screen that tells of the character whose eyes the camera looks out of, or acts for him. It is switched off
/// while there is none.
/// </summary>
public abstract class CharacterMonitor : StateBehavior
{
    /// <summary>Null while the camera belongs to nobody.</summary>
    protected SceneObject? Character { get; private set; }

    /// <summary>The object of the first-person camera; null in a scene without one.</summary>
    protected SceneObject? CameraObject { get; private set; }

    /// <summary>Another character, or none. The last one's listeners are to be taken off him here.</summary>
    protected abstract void OnAttachCharacter(SceneObject? character);

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        var camera = World.Find<CameraController>();
        CameraObject = camera?.Owner;
        if (CameraObject is not null)
            NamedEvents.Register(CameraObject, CharacterEvents.CameraAttachCharacter, Attach);
        Enabled = false;
        if (camera?.Character is { } present)
            Attach(present);
    }

    protected override void OnDestroy()
    {
        if (CameraObject is not null)
            NamedEvents.Unregister(CameraObject, CharacterEvents.CameraAttachCharacter, Attach);
        if (Character is not null)
            Attach(null);
        base.OnDestroy();
    }

    private void Attach(SceneObject? character)
    {
        if (character == Character)
            return;
        if (Character is not null)
            NamedEvents.Unregister(Character, CharacterEvents.ShowUI, OnShowUI);
        Character = character;
        if (character is not null)
            NamedEvents.Register(character, CharacterEvents.ShowUI, OnShowUI);
        OnAttachCharacter(character);
        Enabled = character is not null;
    }

    private void OnShowUI(bool isShown) => Owner.SetActive(isShown);
}
