using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>
/// Keys and buttons that are held since the fight has the input. What went down before a menu opened, or before the window lost
/// the keyboard, counts again only once it is pressed anew: nobody runs on by himself.
/// </summary>
internal sealed class FreshKeys
{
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

    public void Forget()
    {
        keys.Clear();
        Array.Clear(buttons);
    }
}
