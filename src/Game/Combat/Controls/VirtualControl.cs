using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>Something on the screen that the character's input is read from by name.</summary>
public abstract class VirtualControl : DIBehaviour
{
    private VirtualControlsManager? manager;

    /// <summary>The controls it belongs to; null when it stands alone by mistake.</summary>
    protected VirtualControlsManager? Manager => manager;

    public virtual bool GetButton(ButtonAction action) => false;

    public virtual float GetAxis(string name) => 0;

    protected override void OnCreate()
    {
        manager = Owner.GetInParents<VirtualControlsManager>();
        if (manager is null)
            Log.Error("Error: Unable to find the VirtualControlsManager. This component must be a parent to the virtual input monitors.");
        base.OnCreate();
    }
}
