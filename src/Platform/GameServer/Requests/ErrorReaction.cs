using System.Net.Sockets;

namespace OmbrelNet.Framework.Implementation;

/// <summary>What to do about an error of a session or of one of its requests.</summary>
[Flags]
internal enum ErrorReaction
{
    None = 0,

    /// <summary>Send the request again.</summary>
    Retry = 1,

    /// <summary>Fail the request.</summary>
    Terminate = 2,
    Disconnect = 4,
    TerminateAndDisconnect = Terminate | Disconnect,
}

internal static class ErrorReactions
{
    /// <summary>The reaction that keeps the session wherever it is still good.</summary>
    public static ErrorReaction ToRecover(Exception? error) => error switch
    {
        TimeoutException => ErrorReaction.Retry,
        ArgumentNullException or ArgumentOutOfRangeException => ErrorReaction.None,
        ProtocolMissingKeyException or InvalidOperationException => ErrorReaction.Terminate,
        ProtocolAlreadyConnectedException or HandshakeException or NullReferenceException => ErrorReaction.None,
        DisconnectionSocketException => ErrorReaction.Disconnect,
        DisconnectionException disconnection => OfCause(disconnection.InnerException),
        SocketException => ErrorReaction.Disconnect,
        _ => ErrorReaction.TerminateAndDisconnect,
    };

    private static ErrorReaction OfCause(Exception? cause) => cause switch
    {
        null => ErrorReaction.Disconnect,
        HandshakeException or NullReferenceException or TimeoutException => ErrorReaction.None,

        // The reply has come, and the server would only do the work twice.
        MissingNonOptionalParameterException or TypeMismatchException => ErrorReaction.Terminate,
        ArgumentException or InvalidCastException or KeyNotFoundException or UnsupportedDataTypeException => ErrorReaction.Terminate,

        // After a frame that is too large nobody knows where the next one begins.
        InvalidOperationException or OverflowException or SocketException => ErrorReaction.Disconnect,
        _ => ErrorReaction.TerminateAndDisconnect,
    };
}
