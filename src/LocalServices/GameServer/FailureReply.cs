using OmbrelNet.Framework;

namespace Kelvar.LocalServices.GameServer;

/// <summary>The answer to any command that was not carried out.</summary>
internal sealed class FailureReply : SfcResponse
{
    [SfcParameter("err")]
    public required FailureDetails CustomError { get; init; }
}

internal sealed class FailureDetails
{
    [SfcParameter("message")]
    public required string Message { get; init; }

    [SfcParameter("error_type")]
    public required int ErrorType { get; init; }
}
