namespace Ombrel.Inklet;

/// <summary>Writes to one channel of the log.</summary>
public interface ILogger
{
    void Log(LogLevel level, Exception? exception, object message);
}

/// <summary>The logger that drops every line, and whose children do too.</summary>
public sealed class NullLogger : ILogger
{
    public static readonly NullLogger Instance = new();

    private NullLogger()
    {
    }

    public void Log(LogLevel level, Exception? exception, object message)
    {
    }
}
