using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>
/// The keys and buttons that were pressed since the fight has the input. One that was down before a menu opened, or before the window lost
/// the keyboard, counts again only after a new press, so that the character doesn't run on by itself.
/// </summary>
internal sealed class FreshKeys
{
    private static readonly Key[] Steps = [Key.W, Key.A, Key.S, Key.D, Key.LeftShift];

    private readonly HashSet<Key> keys = [];
    private readonly bool[] buttons = new bool[3];

    public bool Holds(Key key)
    {
        if (!Input.IsHeld(key))
            keys.Remove(key);
        else if (Input.IsPressed(key))
            keys.Add(key);
        return keys.Contains(key);
    }

    public bool Holds(MouseButton button) =>
        buttons[(int)button] = Input.IsHeld(button) && (buttons[(int)button] || Input.IsPressed(button));

    /// <summary>The keys that walk count if they are held now, whenever they were pressed.</summary>
    public void TakeSteps()
    {
        foreach (var step in Steps)
            if (Input.IsHeld(step))
                keys.Add(step);
    }

    /// <summary>Forgets all but the keys that walk, and goes on to follow those.</summary>
    public void ForgetAllButSteps()
    {
        keys.RemoveWhere(static key => !Steps.Contains(key));
        ForgetButtons();
        foreach (var step in Steps)
            Holds(step);
    }

    /// <summary>Its press has done its work, though it may still be held.</summary>
    public void Forget(Key key) => keys.Remove(key);

    public void Forget()
    {
        keys.Clear();
        ForgetButtons();
    }

    /// <summary>Forgets the buttons that go down now, and goes on to follow those held since before.</summary>
    public void ForgetNewButtons()
    {
        for (var button = MouseButton.Left; button <= MouseButton.Middle; button++)
            buttons[(int)button] &= Input.IsHeld(button) && !Input.IsPressed(button);
    }

    private void ForgetButtons() => Array.Clear(buttons);
}
