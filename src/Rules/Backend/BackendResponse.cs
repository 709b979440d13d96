using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>An answer to a command of the game.</summary>
public class BackendResponse : SfcResponse
{
    /// <summary>Why the game server refused the command.</summary>
    [SfcParameter("err", optional: true)] public BackendError? CustomError { get; set; }

    public bool HasCustomError => CustomError != null;
}
