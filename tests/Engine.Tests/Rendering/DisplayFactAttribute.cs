namespace Sixfold.Engine.Tests;

/// <summary>A test that opens a window: skipped where there is no display, not even a virtual one.</summary>
public sealed class DisplayFactAttribute : FactAttribute
{
    public DisplayFactAttribute()
    {
        if (OperatingSystem.IsLinux() && string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY")))
            Skip = "There is no display.";
    }
}
