using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Draws itself anew at most once a frame, however often it is told that something changed.</summary>
public abstract class DeferredDrawBehaviour : Component
{
    protected State _state;

    protected enum State : byte
    {
        Inactive = 0,
        Active = 1,
        WaitValidation = 2,
    }

    /// <summary>Something that it shows has changed.</summary>
    public void Invalidate()
    {
        if (_state != State.Active)
            return;
        _state = State.WaitValidation;
        CallLater(Validate, 0);
    }

    /// <summary>Draws now if something changed.</summary>
    public void Validate()
    {
        if (_state == State.Inactive)
            return;
        CancelCalls(Validate);
        _state = State.Active;
        _Draw();
    }

    protected virtual void _Draw() { }

    protected virtual void _OnDestroy() { }

    protected virtual void _Start() { }

    protected override void OnFirstFrame()
    {
        _Start();
        _state = State.Active;
        Invalidate();
    }

    protected override void OnDestroy()
    {
        _OnDestroy();
        _state = State.Inactive;
    }
}
