namespace Sixfold.Engine;

/// <summary>States of which one plays at a time. Later layers lie over earlier ones.</summary>
public sealed class AnimationLayer
{
    public string name = "";

    /// <summary>The part of the body it moves, with all below it: "Spine" for the upper body. Empty moves everything.</summary>
    public string mask = "";

    public float weight = 1;

    /// <summary>Turns parts further than the layers below do, by what its clips differ from the authored pose, instead of replacing them.</summary>
    public bool adds;

    /// <summary>The state it begins in; the first when empty.</summary>
    public string start = "";

    public List<AnimationState> states = [];

    /// <summary>Ways from any state.</summary>
    public List<AnimationMove> moves = [];

    /// <summary>Whether any of its clips knows this part. Others are left to the layers below, as for a pose of the head alone.</summary>
    internal bool Moves(int part)
    {
        foreach (var state in states)
            foreach (var blend in state.blends)
                if (blend.Source?.Tracks[part] is not null)
                    return true;
        return false;
    }

    internal int IndexOf(string state)
    {
        for (var i = 0; i < states.Count; i++)
            if (states[i].name == state)
                return i;
        return -1;
    }
}
