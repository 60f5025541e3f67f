namespace Sixfold.Engine;

/// <summary>How far a component has come.</summary>
[Flags]
internal enum LifeState : byte
{
    None = 0,
    Created = 1,
    Enabled = 2,
    Started = 4,
    Listed = 8,
}

/// <summary>A component's places in the per-frame lists, one above the index; 0 means none.</summary>
internal struct HookSlots
{
    public int Frame;
    public int Late;
    public int Fixed;
}
