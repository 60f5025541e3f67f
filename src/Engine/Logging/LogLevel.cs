namespace Sixfold.Engine;

public enum LogLevel
{
    Info,
    Warning,
    Error,
}
