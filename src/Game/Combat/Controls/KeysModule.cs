using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Brings keyboard and mouse to the controls on the screen with the rest of the input, so that a press answers in its own frame.</summary>
internal sealed class KeysModule : WorldModule
{
    private readonly List<ControlKeys> keys = [];

    /// <summary>After the pointers.</summary>
    public override int Order => -80;

    public void Add(ControlKeys all) => keys.Add(all);

    public void Remove(ControlKeys all) => keys.Remove(all);

    protected override void OnReceive()
    {
        for (var i = keys.Count - 1; i >= 0; i--)
            if (i < keys.Count)
                keys[i].Take();
    }
}
