namespace Sixfold.Engine;

/// <summary>How long the graphics card itself works on a frame. It tells some frames later, and nobody waits for that.</summary>
internal sealed unsafe class CardClock
{
    private uint query;
    private bool isRunning, isAsked;

    /// <summary>Of the last frame that is known; 0 before.</summary>
    public float Seconds { get; private set; }

    public void Begin()
    {
        if (isAsked && !IsAnswered())
            return;
        if (query == 0)
            fixed (uint* made = &query)
                Gl.GenQueries(1, made);
        Gl.BeginQuery(Gl.TimeElapsed, query);
        isRunning = true;
    }

    public void End()
    {
        if (!isRunning)
            return;
        Gl.EndQuery(Gl.TimeElapsed);
        (isRunning, isAsked) = (false, true);
    }

    private bool IsAnswered()
    {
        uint isThere, nanoseconds;
        Gl.GetQueryObjectuiv(query, Gl.QueryResultAvailable, &isThere);
        if (isThere == 0)
            return false;
        Gl.GetQueryObjectuiv(query, Gl.QueryResult, &nanoseconds);
        Seconds = nanoseconds / 1e9f;
        return true;
    }
}
