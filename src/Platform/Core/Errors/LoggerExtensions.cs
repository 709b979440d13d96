/*
 * Wraps a message and an error in an ErrorLog and passes it to the logger. The methods named after
 * a level all go through LogWithLevel, which does the work. The symbol counts at each call: a
 * caller compiled without it drops the call along with the evaluation of its arguments, so these
 * must have no needed side effects.
 */
using System.Diagnostics;
using Ombrel.Inklet;

namespace OmbrelNet.Framework;

/// <summary>Logs error values. The calls are compiled in only where the log of the libraries is wanted.</summary>
public static class LoggerExtensions
{
    private const string Symbol = "OMBRELNET_ENABLE_LOG";

    /// <summary>
    /// The inner call is conditional too, so this library must itself be compiled with the symbol,
    /// or the method does nothing.
    /// </summary>
    [Conditional(Symbol)]
    public static void LogCritical(this ILogger? logger, IError? error, string message) =>
        logger.LogWithLevel(LogLevel.Critical, error, message);

    [Conditional(Symbol)]
    public static void LogError(this ILogger? logger, IError? error, string message) =>
        logger.LogWithLevel(LogLevel.Error, error, message);

    [Conditional(Symbol)]
    public static void LogWarning(this ILogger? logger, IError? error, string message) =>
        logger.LogWithLevel(LogLevel.Warning, error, message);

    [Conditional(Symbol)]
    public static void LogInfo(this ILogger? logger, IError? error, string message) =>
        logger.LogWithLevel(LogLevel.Info, error, message);

    [Conditional(Symbol)]
    public static void LogDebug(this ILogger? logger, IError? error, string message) =>
        logger.LogWithLevel(LogLevel.Debug, error, message);

    [Conditional(Symbol)]
    public static void LogTrace(this ILogger? logger, IError? error, string message) =>
        logger.LogWithLevel(LogLevel.Trace, error, message);

    /// <summary>
    /// A null logger skips the line, and no ErrorLog is made. A call without further arguments
    /// binds here, so braces in the message stay as they are.
    /// </summary>
    [Conditional(Symbol)]
    public static void LogWithLevel(this ILogger? logger, LogLevel level, IError? error, string message) =>
        logger?.Log(level, null, new ErrorLog(error, message));

    /// <summary>
    /// The text is formatted before the logger sees the level, so the cost arises even for a line
    /// that it discards.
    /// </summary>
    [Conditional(Symbol)]
    public static void LogWithLevel(this ILogger? logger, LogLevel level, IError? error, string format, params object?[] arguments) =>
        logger?.Log(level, null, new ErrorLog(error, format, arguments));
}
