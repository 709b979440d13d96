/*
 * Pairs a message with an error and joins their texts only when asked, at the verbosity given
 * then.
 */
using System.Globalization;
using Ombrel.Inklet;

namespace OmbrelNet.Framework;

/// <summary>A line of the log with the error that it is about.</summary>
public sealed class ErrorLog(IError? error, string? message) : ILogMessage
{
    /// <summary>
    /// Formats at once, with the invariant culture: 1.5 stays "1.5" everywhere. A placeholder
    /// without an argument throws a FormatException.
    /// </summary>
    public ErrorLog(IError? error, string format, params object?[] arguments)
        : this(error, string.Format(CultureInfo.InvariantCulture, format, arguments))
    {
    }

    public IError? Error { get; } = error;

    public string Message { get; } = message ?? "";

    public string ToString(LogLevel verbosity, Type? handlerType) =>
        Error is null ? Message : $"{Message}\n{Error.ToString(verbosity, handlerType)}";

    public override string ToString() => ToString(LogLevel.Trace, null);
}
