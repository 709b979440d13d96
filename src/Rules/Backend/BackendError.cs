using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Why an operation of the back-end failed.</summary>
public sealed class BackendError
{
    public BackendError()
    {
    }

    public BackendError(ErrorType errorType, string message) => (ErrorType, Message) = (errorType, message);

    [SfcParameter("message")] public string Message { get; set; } = "";

    public ErrorType ErrorType
    {
        get => (ErrorType)RawErrorType;
        set => RawErrorType = (int)value;
    }

    /// <summary>Only where a deed got no answer: asks the server, and does the first if nothing has happened, else the second.</summary>
    public Action<Action?, Action?>? FindOut { get; set; }

    /// <summary>Whether the player was in no battle when he sent what has failed.</summary>
    public bool IsFromMenus { get; set; }

    [SfcParameter("error_type")] private int RawErrorType { get; set; }

    public override string ToString() => Message;
}
