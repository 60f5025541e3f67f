using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Tells on a control which key works it, and lights up with that.</summary>
public sealed class KeyBadge : Component
{
    public Key key;

    /// <summary>Meant instead of a key where there is none.</summary>
    public MouseButton button;

    public Graphic? ground;

    /// <summary>Says what the player's keyboard prints on a letter key; for others, what the template wrote.</summary>
    public Label? name;

    public Color heldColor = Color.White;

    private Color restColor;
    private bool isLit;

    protected override void OnCreate()
    {
        restColor = ground?.Color ?? default;
        if (key is < Key.A or > Key.Z)
            return;
        ShowLetter();
        World.Module<InputModule>().LettersChanged += ShowLetter;
    }

    protected override void OnFrame()
    {
        var isHeld = key == Key.None ? Input.IsHeld(button) : Input.IsHeld(key);
        if (isHeld == isLit || ground is null)
            return;
        isLit = isHeld;
        ground.Color = isHeld ? heldColor : restColor;
    }

    protected override void OnDestroy() => World.Module<InputModule>().LettersChanged -= ShowLetter;

    private void ShowLetter() => name?.Text = World.Module<InputModule>().LetterOf(key).ToString();
}
