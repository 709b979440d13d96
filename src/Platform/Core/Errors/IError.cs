using System.Text;
using Ombrel.Inklet;

namespace OmbrelNet.Framework;

/// <summary>A failure as a value: what went wrong, in which module of which library, and what caused it.</summary>
public interface IError : ILogMessage
{
    (char Code, string Name) Prefix { get; }

    /// <summary>The module's number within its library.</summary>
    ushort ModuleErrorCode { get; }

    object Reason { get; }

    string StackTrace { get; }

    string Message { get; }

    /// <summary>The error that led to this one.</summary>
    IError? InnerError { get; }

    /// <summary>The exception that led to this error.</summary>
    Exception? Exception { get; }

    /// <summary>Writes the lines of this error alone.</summary>
    void ToString(StringBuilder builder, LogLevel verbosity, Type? handlerType);
}

public interface IError<TReason> : IError
    where TReason : struct, Enum
{
    new TReason Reason { get; }
}
