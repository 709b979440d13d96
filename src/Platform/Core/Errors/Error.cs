/*
 * Turns an error and its causes into text, in as much detail as the verbosity asks for. The public
 * ToString draws the frame and walks the InnerError chain, while the virtual one writes the lines
 * of a single error. Derived classes supply the prefix, the module number and the cause, and fill
 * the protected setters.
 */
using System.Text;
using Ombrel.Inklet;

namespace OmbrelNet.Framework;

/// <summary>Base of the errors of one module, whose reasons are the members of an enumeration.</summary>
public abstract class Error<TReason> : IError<TReason>
    where TReason : struct, Enum
{
    private static readonly string Separator = new('-', 53);

    public abstract (char Code, string Name) Prefix { get; }

    public abstract ushort ModuleErrorCode { get; }

    public TReason Reason { get; protected set; }

    public string StackTrace { get; protected set; } = "";

    public string Message { get; protected set; } = "";

    public Exception? Exception { get; protected set; }

    public abstract IError? InnerError { get; }

    /// <summary>
    /// Boxes the enumeration value, so that code without TReason can read it.
    /// </summary>
    object IError.Reason => Reason;

    public virtual void ToString(StringBuilder builder, LogLevel verbosity, Type? handlerType)
    {
        // This line names the reasons of the causes too, so they show even when the verbosity
        // leaves out the nested errors.
        builder.AppendLine($"Error {this.GetHierarchicalErrorCode()}: {this.GetHierarchicalIdentifier()}");
        if (verbosity >= LogLevel.Debug)
        {
            builder.AppendLine($"Message: {Message}");
        }

        if (verbosity >= LogLevel.Trace)
        {
            builder.AppendLine("StackTrace:").AppendLine(StackTrace);
        }
    }

    public string ToString(LogLevel verbosity, Type? handlerType)
    {
        var builder = new StringBuilder().AppendLine(Separator);
        ToString(builder, verbosity, handlerType);
        // The chain must end in null, or this loop would not end. Each cause writes itself through
        // its own override.
        for (var inner = InnerError; inner is not null && verbosity >= LogLevel.Debug; inner = inner.InnerError)
        {
            builder.AppendLine("Nested error:");
            inner.ToString(builder, verbosity, handlerType);
        }

        return builder.Append(Separator).ToString();
    }

    public override string ToString() => ToString(LogLevel.Trace, null);
}
