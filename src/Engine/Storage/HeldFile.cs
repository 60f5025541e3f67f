namespace Sixfold;

/// <summary>For files that another program, such as a virus scanner, may hold for a moment. The online side compiles this file too.</summary>
internal static class HeldFile
{
    /// <summary>Each waits twice as long as the one before.</summary>
    private const int Tries = 6;

    private static readonly TimeSpan FirstWait = TimeSpan.FromMilliseconds(10);

    /// <summary>Tries a step again until the file is free. When it never is, the last error is thrown.</summary>
    public static void Insist(Action step)
    {
        for (var trial = 1; ; trial++)
        {
            try
            {
                step();
                return;
            }
            catch (Exception error) when (trial < Tries && error is IOException or UnauthorizedAccessException)
            {
                Thread.Sleep(FirstWait * (1 << (trial - 1)));
            }
        }
    }
}
