namespace Kelvar.Engine;

public enum LogLevel
{
    Info,
    Warning,
    Error,
}

/// <summary>The program's log. Lines go to <see cref="Sink"/>, by default to the error stream of the process.</summary>
public static class Log
{
    public static Action<LogLevel, string> Sink { get; set; } = WriteToErrorStream;

    public static void Info(string message) => Sink(LogLevel.Info, message);

    public static void Warning(string message) => Sink(LogLevel.Warning, message);

    public static void Error(string message) => Sink(LogLevel.Error, message);

    public static void Error(string message, Exception cause) => Sink(LogLevel.Error, $"{message}: {cause}");

    private static void WriteToErrorStream(LogLevel level, string message)
    {
        if (level != LogLevel.Info)
        {
            Console.Error.WriteLine($"{level.ToString().ToLowerInvariant()}: {message}");
        }
    }
}
