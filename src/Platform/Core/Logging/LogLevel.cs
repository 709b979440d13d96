namespace Ombrel.Inklet;

/// <summary>How much a log line matters: the lower, the more severe.</summary>
public enum LogLevel
{
    Critical = 0,
    Error = 1,
    Warning = 2,
    Info = 3,
    Debug = 4,
    Trace = 5,
}
