using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>
/// A part of the match's screen that shows something of the character whose view the camera shows, or acts for it. It is switched off while
/// there is none.
/// </summary>
public abstract class CharacterMonitor : StateBehavior
{
    private readonly EventListener ears = new();

    /// <summary>Null while the camera shows no character's view.</summary>
    protected SceneObject? Character { get; private set; }

    /// <summary>The object of the first-person camera; null in a scene without one.</summary>
    protected SceneObject? CameraObject { get; private set; }

    /// <summary>The camera shows another character's view, or none.</summary>
    protected virtual void OnAttachCharacter(SceneObject? character) { }

    /// <summary>Registers for the character's <see cref="CharacterEvents"/> while it is attached.</summary>
    protected virtual void Listen(SceneObject character, EventListener ears) => ears.Hear(character, CharacterEvents.ShowUI, OnShowUI);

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
        ears.Stop();
        Character = character;
        if (character is not null)
            Listen(character, ears);
        OnAttachCharacter(character);
        Enabled = character is not null;
    }

    private void OnShowUI(bool isShown) => Owner.SetActive(isShown);
}
