namespace Ombrel.Inklet;

/// <summary>A message that tells more or less of itself, as the reader of the log wants.</summary>
public interface ILogMessage
{
    string ToString(LogLevel verbosity, Type? handlerType);
}
